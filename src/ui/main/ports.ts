import { slot } from '../../core/port';
import type { Node } from '../../engine';
import type { ChildView } from '../child-view';

/** What the buttons over the room need from higher layers. */
export const mainPorts = slot('mainPorts', {
  /**
   * Creates the part that draws and handles the build button. Without this part, there is no build
   * button.
   */
  createBuildButton: (): BuildButtonPart | null => null,
  /**
   * Loads the entrance buttons of live events and offers. Resolves with a function that creates
   * them inside a node.
   */
  loadGiftPackLayer: null as (() => Promise<(parent: Node) => GiftPackLayerPart>) | null,
  /** Opens the map of the chapters. If null, the room has no map button. */
  openChapterMap: null as (() => void) | null,
  /**
   * Whether the guide for new players is about to begin. If so, the screen ignores touches until
   * the guide begins.
   */
  isRookieGuideDue: (): boolean => false,
  /** Null on hosts that can't record the screen. */
  recorder: null as ScreenRecorder | null,
});

export interface BuildButtonPart extends ChildView {
  update(): void;
}

export interface GiftPackLayerPart extends ChildView {
  refresh(): void;
  moveOut(animating: boolean): void;
  moveBack(animating: boolean): void;
  /** Hides the entrances that the open drawer covers, and shows them again when it closes. */
  makeRoomForDrawer(isDrawerOpen: boolean): void;
  /** Brings the entrance button with this id into view. Returns null if it can't be shown now. */
  revealEntrance(id: number): Node | null;
}

export interface ScreenRecorder {
  start(): void;
  /**
   * Resolves with whether the recording is long enough to be shared, or with null if the host has
   * recorded nothing.
   */
  stopAndCheckLength(): Promise<boolean | null>;
  /** Resolves with whether the player really shared the recording. */
  share(): Promise<boolean>;
}
