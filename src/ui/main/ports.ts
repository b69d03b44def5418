import { slot } from '../../core/port';
import type { Node } from '../../engine';
import type { ChildView } from '../child-view';

/** What the room overlay asks of the floors above it. */
export const mainPorts = slot('mainPorts', {
  /** Draws and handles the build button; without it there is none. */
  createBuildButton: (): BuildButtonPart | null => null,
  /** Loads the entrances of events and offers, and returns what puts them into a node. */
  loadGiftPackLayer: null as (() => Promise<(parent: Node) => GiftPackLayerPart>) | null,
  /** Without it there is no map button. */
  openChapterMap: null as (() => void) | null,
  /** The rookie guide is about to begin: nothing may be touched before it. */
  isRookieGuideDue: (): boolean => false,
  /** For hosts on which the screen can be recorded. */
  recorder: null as ScreenRecorder | null,
});

export interface BuildButtonPart extends ChildView {
  update(): void;
}

export interface GiftPackLayerPart extends ChildView {
  refresh(): void;
  moveOut(animating: boolean): void;
  moveBack(animating: boolean): void;
  /** Brings the button with this id into sight; null while it can't be shown. */
  revealEntrance(id: number): Node | null;
}

export interface ScreenRecorder {
  start(): void;
  /** Whether it became long enough to be of use. Null if the host has recorded nothing. */
  stop(): Promise<boolean | null>;
  /** Whether the player shared it. */
  share(): Promise<boolean>;
}
