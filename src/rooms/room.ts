import { Logger } from '../core/logger';
import { type Node, type Point, type Prefab, stage, timers, uiSound } from '../engine';
import { FitScreen } from './editor/fit-screen';
import { RoomEditor } from './editor/room-editor';
import { RoomObjectParent } from './editor/room-object-parent';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { playAll } from './puzzle/play-choice-animation';

/** Seconds until the load of a group's skeleton is retried. */
const RETRY_DELAY = 3;

/** One room on the screen, made of its prefab: its groups and what they show. */
export class Room {
  readonly node: Node;
  /** From the back to the front. */
  readonly objects: readonly RoomObjectParent[];

  constructor(
    prefab: Prefab,
    readonly loader: RoomResourceLoader,
    /** Whatever hangs over the groups must move along. */
    onScaleChanged: () => void = () => {},
  ) {
    this.node = prefab.instantiate();
    this.objects = this.node.getComponentsInChildren(RoomObjectParent);
    for (const group of this.objects) group.loader = loader;
    const fit = this.node.getComponentInChildren(FitScreen);
    if (fit) fit.onFitScaleChanged = onScaleChanged;
  }

  get roomId(): string {
    return this.loader.roomId;
  }

  getObjectParentWithId(objectId: string): RoomObjectParent | undefined {
    return this.objects.find((group) => group.containObjectId(objectId));
  }

  /** Where the group of an object is, on the screen. */
  anchorOf(objectId: string): Point | undefined {
    return this.getObjectParentWithId(objectId)?.anchorWorldPosition;
  }

  /** Where the room must be at that scale to centre a node, as far as it still fills the screen. */
  positionToCentre(node: Node, scale: number): Point {
    const target = this.node.toLocal(node.worldPosition);
    const backdrop = this.node.getComponentInChildren(FitScreen)?.backdrop?.worldBounds;
    if (!backdrop) return { x: -target.x * scale, y: -target.y * scale };
    const low = this.node.toLocal(backdrop);
    const high = this.node.toLocal({
      x: backdrop.x + backdrop.width,
      y: backdrop.y + backdrop.height,
    });
    const along = (axis: 'x' | 'y', screen: number): number => {
      const centre = Math.max(target[axis] * scale, low[axis] * scale + screen / 2);
      return -Math.min(centre, high[axis] * scale - screen / 2);
    };
    return { x: along('x', stage.size.width), y: along('y', stage.size.height) };
  }

  /** Settles when all pictures are there. */
  async showObjectsWithoutAnimation(builtIds: readonly string[]): Promise<void> {
    for (const group of this.objects) group.playIdleAnimation(builtIds);
    await Promise.all(this.objects.map((group) => this.loadGroup(group)));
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
    const group = this.getObjectParentWithId(objectId);
    if (!group) throw new Error(`房间 ${this.roomId} 的预制体中找不到 id 为 ${objectId} 的部件`);
    await this.loadGroup(group);
    await group.playUpgradeAnimation(objectId);
  }

  /** All groups cheer at once. */
  async playCompleteAnimation(): Promise<void> {
    uiSound.play('POINT_RACING_SHOW');
    await Promise.all(this.objects.map((group) => group.playCompleteAnimation()));
  }

  destroy(): void {
    this.node.destroy();
  }

  /** Retries for as long as the room is shown: a bad network must not leave it half empty. */
  private async loadGroup(group: RoomObjectParent): Promise<void> {
    while (this.node.isValid) {
      try {
        return await group.loadSpineResource();
      } catch (error) {
        Logger.warn(`A group of room ${this.roomId} is still empty: ${error}`);
        await timers.sleep(RETRY_DELAY);
      }
    }
  }
}
