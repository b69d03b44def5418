import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { AudioPath } from '../core/audio-path';
import {
  type Node,
  type Point,
  type Prefab,
  stage,
  strayTaps,
  type TouchEvent,
  uiSound,
} from '../engine';
import { prepareSounds } from '../ui';
import { FitScreen } from './editor/fit-screen';
import { LateSkeleton } from './editor/late-skeleton';
import { RoomEditor } from './editor/room-editor';
import { RoomObjectParent } from './editor/room-object-parent';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { playChoiceAnimations } from './puzzle/play-choice-animation';

/** Of its puzzles, in their order. The game may start with those, before any sound was brought to the device. */
const puzzleSounds = [
  AudioPath.PUZZLE_SHOW,
  AudioPath.SFX_BUTTONPRESS,
  AudioPath.SFX_STAGE_SUCCESS,
];

/** One room on the screen, made of its prefab: its groups and what they show. */
export class Room {
  readonly node: Node;
  /** From the back to the front. */
  readonly objects: readonly RoomObjectParent[];
  /** What comes after the room itself: these groups, and whom its puzzles are about. */
  readonly skeletons: readonly LateSkeleton[];
  /** Those whose pictures are here or on their way. */
  private readonly loads = new Map<LateSkeleton, Promise<unknown>>();
  private hasPuzzleAtlas = false;

  constructor(
    prefab: Prefab,
    readonly loader: RoomResourceLoader,
    /** The screen has another shape, and the groups other places. */
    onFitScaleChanged: () => void = () => {},
  ) {
    this.node = prefab.instantiate();
    this.objects = this.node.getComponentsInChildren(RoomObjectParent);
    this.skeletons = this.node.getComponentsInChildren(LateSkeleton);
    for (const skeleton of this.skeletons) skeleton.loader = loader;
    const fit = this.node.getComponentInChildren(FitScreen);
    if (fit) fit.onFitScaleChanged = onFitScaleChanged;
  }

  get roomId(): string {
    return this.loader.roomId;
  }

  getObjectParentWithId(objectId: string): RoomObjectParent | undefined {
    return this.objects.find((group) => group.containObjectId(objectId));
  }

  /** What stands or lives there hops. Returns the group, if it is one. */
  hopTouchedFurniture({ startPoint, isTap }: TouchEvent): RoomObjectParent | null {
    // A thumb that taps on where a window has closed did not mean the furniture.
    if (!isTap || strayTaps.hasClickedAt(startPoint)) return null;
    const touched = this.skeletons.findLast((one) => one.containsPoint(startPoint));
    if (!touched) return null;
    uiSound.play(AudioPath.SFX_BUTTONPRESS, 0.5);
    touched.hop();
    return touched instanceof RoomObjectParent ? touched : null;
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

  /** Each group appears when its pictures are here; settles when all are. */
  async showObjectsWithoutAnimation(builtIds: readonly string[]): Promise<void> {
    for (const group of this.objects) group.playIdleAnimation(builtIds);
    await this.loadSkeletons(this.objects);
  }

  get roomEditor(): RoomEditor | null {
    return this.node.getComponent(RoomEditor);
  }

  /** Whether all is here that the player has to see for its puzzles. */
  get hasPuzzlesLoaded(): boolean {
    return this.hasPuzzleAtlas && this.puzzleSkeletons.every(({ isLoaded }) => isLoaded);
  }

  async loadPuzzles(): Promise<void> {
    if (!this.roomEditor?.puzzles.length) return;
    const atlas = this.loadWhileShown('The choices', () => this.loader.loadPuzzleAtlas());
    await this.loadSkeletons(this.puzzleSkeletons);
    this.hasPuzzleAtlas = (await atlas) !== null;
    prepareSounds(...puzzleSounds);
  }

  /** What the solved puzzles have left in the room, as soon as it is here and without sound. */
  async showPuzzleOutcome(): Promise<void> {
    await this.loadSkeletons(this.puzzleSkeletons);
    const animations = this.roomEditor?.successPuzzleAnimations;
    const atOnce = animations?.map((one) => ({ ...one, delay: 0, keep: 0, sound: '' }));
    await playChoiceAnimations(atOnce, this.roomId);
  }

  /** Whether its pictures are here, so that it can be seen to come. */
  isObjectLoaded(objectId: string): boolean {
    return this.getObjectParentWithId(objectId)?.isLoaded ?? false;
  }

  /** Settles when it stands there, however late its pictures are; `onCome` is called as it comes. */
  async playBuildAnimationWithId(objectId: string, onCome: () => void): Promise<void> {
    const group = this.getObjectParentWithId(objectId);
    if (!group) throw new Error(`房间 ${this.roomId} 的预制体中找不到 id 为 ${objectId} 的部件`);
    await this.loadSkeletons([group]);
    onCome();
    await group.playUpgradeAnimation(objectId);
  }

  async playCompleteAnimation(): Promise<void> {
    uiSound.play(AudioPath.POINT_RACING_SHOW);
    await Promise.all(this.objects.map((group) => group.playCompleteAnimation()));
  }

  destroy(): void {
    this.node.destroy();
  }

  private get puzzleSkeletons(): readonly LateSkeleton[] {
    return this.skeletons.filter((one) => !(one instanceof RoomObjectParent));
  }

  private async loadSkeletons(skeletons: readonly LateSkeleton[]): Promise<void> {
    const loads = skeletons.map((one) => {
      const load =
        this.loads.get(one) ??
        this.loadWhileShown(`"${one.node.name}"`, () => one.loadSpineResource());
      this.loads.set(one, load);
      return load;
    });
    await Promise.all(loads);
  }

  /** A bad network must not leave the room half empty. */
  private loadWhileShown<T>(what: string, load: () => Promise<T>): Promise<T | null> {
    return loadWhileWanted(`${what} of room ${this.roomId}`, load, () => this.node.isValid);
  }
}
