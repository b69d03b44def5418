import { PLATFORM_TYPE } from '../../core/framework-enum';
import { hook, slot } from '../../core/port';
import { host, type Node } from '../../engine';
import type { DrawerEntryName } from './drawer-entries';

/** What the drawer needs from the platform. */
export const drawerPorts = slot('drawerPorts', {
  platformType: (): PLATFORM_TYPE => PLATFORM_TYPE.WEB,
  isInReview: (): boolean => false,
  copyText: (text: string): Promise<boolean> => host().device.copyText(text),
  /**
   * Returns whether the host has a game club (a page for players of this game). If so, the host
   * draws its own button over the node.
   */
  createGameClubBtn: (_place: Node): boolean => false,
});

export interface DrawerLink {
  open(): void;
  isShown?(): boolean;
}

/**
 * What each entry opens. The feature that an entry belongs to provides its link; an entry without
 * one is hidden.
 */
export const drawerLinks = slot<Partial<Record<DrawerEntryName, DrawerLink>>>('drawerLinks', {});

/**
 * A button that the host draws over the game. It can't move with the drawer, so it is only visible
 * while the drawer is open and stands still.
 */
export interface HostDrawnButton {
  show(places: { readonly gameClub: Node; readonly avatar: Node; redraw(): void }): void;
  hide(): void;
}

export const hostDrawnButtons = hook<HostDrawnButton>('drawer.hostDrawnButtons');
