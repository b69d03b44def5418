import { Logger } from '../core/logger';
import { type Node, type Point, type Prefab, timers } from '../engine';
import { FitScreen } from './editor/fit-screen';
import { RoomEditor } from './editor/room-editor';
import { RoomObjectParent } from './editor/room-object-parent';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { playAll } from './puzzle/play-choice-animation';

/** Seconds until pictures that could not be loaded are asked for again. */
const PATIENCE = 3;

/** One room on the screen, made of its prefab: its places and what they show. */
export class Room {
  readonly node: Node;
  /** From the back to the front. */
  readonly objects: readonly RoomObjectParent[];

  constructor(
    prefab: Prefab,
    readonly loader: RoomResourceLoader,
    /** Whatever hangs over the places must move along. */
    onScaleChanged: () => void = () => {},
  ) {
    this.node = prefab.instantiate();
    this.objects = this.node.getComponentsInChildren(RoomObjectParent);
    for (const place of this.objects) place.loader = loader;
    const fit = this.node.getComponentInChildren(FitScreen);
    if (fit) fit.onFitScaleChanged = onScaleChanged;
  }

  get roomId(): string {
    return this.loader.roomId;
  }

  getObjectParentWithId(objectId: string): RoomObjectParent | undefined {
    return this.objects.find((place) => place.containObjectId(objectId));
  }

  /** Where the place of an object is, on the screen. */
  anchorOf(objectId: string): Point | undefined {
    return this.getObjectParentWithId(objectId)?.anchorWorldPosition;
  }

  /** Settles when all pictures are there. */
  async showObjectsWithoutAnimation(builtIds: readonly string[]): Promise<void> {
    for (const place of this.objects) place.playIdleAnimation(builtIds);
    await Promise.all(this.objects.map((place) => this.dress(place)));
  }

  get roomEditor(): RoomEditor | null {
    return this.node.getComponent(RoomEditor);
  }

  /** What the solved puzzles have left in the room, at once and without sound. */
  showPuzzleOutcome(): Promise<void> {
    const animations = this.roomEditor?.successPuzzleAnimations;
    const atOnce = animations?.map((one) => ({ ...one, delay: 0, keep: 0, sound: '' }));
    return playAll(atOnce, this.roomId);
  }

  /** Settles when it stands there. */
  async playBuildAnimationWithId(objectId: string): Promise<void> {
    const place = this.getObjectParentWithId(objectId);
    if (!place) throw new Error(`房间 ${this.roomId} 的预制体中找不到 id 为 ${objectId} 的部件`);
    await this.dress(place);
    await place.playUpgradeAnimation(objectId);
  }

  /** All places are pleased at once. */
  async playCompleteAnimation(): Promise<void> {
    await Promise.all(this.objects.map((place) => place.playCompleteAnimation()));
  }

  async playCompleteAnimationInSequence(): Promise<void> {
    for (const place of this.objects) await place.playCompleteAnimation();
  }

  destroy(): void {
    this.node.destroy();
  }

  /** A bad line must not leave the room half empty. */
  private async dress(place: RoomObjectParent): Promise<void> {
    while (this.node.isValid) {
      try {
        return await place.loadSpineResource();
      } catch (error) {
        Logger.warn(`A place of room ${this.roomId} is still empty: ${error}`);
        await timers.sleep(PATIENCE);
      }
    }
  }
}
