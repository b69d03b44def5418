import { PLATFORM_TYPE } from '../../core/framework-enum';
import { hook, slot } from '../../core/port';
import { host, type Node } from '../../engine';
import type { DrawerEntryName } from './drawer-entries';

/** What the drawer asks of the platform. */
export const drawerPorts = slot('drawerPorts', {
  platformType: (): PLATFORM_TYPE => PLATFORM_TYPE.WEB,
  isInReview: (): boolean => false,
  copyText: (text: string): Promise<boolean> => host().device.copyText(text),
  /** Returns whether the host has a game club, whose own button will lie over this node. */
  createGameClubBtn: (_place: Node): boolean => false,
});

export interface DrawerLink {
  open(): void;
  isShown?(): boolean;
}

/** Where each entry leads, by the feature that owns it. An entry without a link is hidden. */
export const drawerLinks = slot<Partial<Record<DrawerEntryName, DrawerLink>>>('drawerLinks', {});

/** A button that the host draws over the game. It can't move, so it shows while the drawer rests. */
export interface NativeButton {
  show(places: { readonly gameClub: Node; readonly avatar: Node; redraw(): void }): void;
  hide(): void;
}

export const nativeButtons = hook<NativeButton>('drawer.nativeButtons');
