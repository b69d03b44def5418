import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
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
import { preloadSounds } from '../ui';
import { BuildSmoke } from './editor/build-smoke';
import { FitScreen } from './editor/fit-screen';
import { LateSkeleton } from './editor/late-skeleton';
import { RoomEditor } from './editor/room-editor';
import { RoomObjectParent } from './editor/room-object-parent';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { playAnimationsTogether } from './puzzle/play-choice-animation';

/**
 * Sounds that every puzzle plays, in this order. They are loaded with the puzzles, because the game
 * may start with a puzzle.
 */
const puzzleSounds = [
  AudioPath.PUZZLE_SHOW,
  AudioPath.SFX_BUTTONPRESS,
  AudioPath.SFX_STAGE_SUCCESS,
];

/** A room on the screen, created from its prefab, with its groups of objects. */
export class Room {
  readonly node: Node;
  /** The groups of objects, from the back of the room to the front. */
  readonly objects: readonly RoomObjectParent[];
  /**
   * Everything that loads after the room itself: the groups of objects, and the characters of the
   * puzzles.
   */
  readonly skeletons: readonly LateSkeleton[];
  /** The skeletons that are loaded or loading. */
  private readonly loads = new Map<LateSkeleton, Promise<unknown>>();
  private hasPuzzleAtlas = false;

  constructor(
    prefab: Prefab,
    readonly loader: RoomResourceLoader,
    /** Called when the room was fitted to another screen size, which moves the groups. */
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

  /**
   * Lets the touched furniture or character hop. Returns its group of objects; null if nothing was
   * touched or it has no group.
   */
  hopTouchedFurniture({ startPoint, isTap }: TouchEvent): RoomObjectParent | null {
    // A tap in the place of a window that has just closed was meant for that window.
    if (!isTap || strayTaps.wasButtonJustClicked(startPoint)) return null;
    const touched = this.skeletons.findLast((one) => one.containsPoint(startPoint));
    if (!touched) return null;
    uiSound.play(AudioPath.SFX_BUTTONPRESS, 0.5);
    touched.hop();
    return touched instanceof RoomObjectParent ? touched : null;
  }

  groupWorldPositionOf(objectId: string): Point | undefined {
    return this.getObjectParentWithId(objectId)?.anchorWorldPosition;
  }

  /**
   * Returns where the room must be placed so that a node is in the middle of the screen. A node
   * near the edge of the room isn't centred, because the room must still fill the screen. `scale`
   * is the new scale of the room.
   */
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

  /**
   * Shows each group of objects as soon as its pictures are loaded. Resolves when all are there.
   */
  async showObjectsWithoutAnimation(builtIds: readonly string[]): Promise<void> {
    for (const group of this.objects) group.playIdleAnimation(builtIds);
    await this.loadSkeletons(this.objects);
  }

  get roomEditor(): RoomEditor | null {
    return this.node.getComponent(RoomEditor);
  }

  get hasPuzzlesLoaded(): boolean {
    return this.hasPuzzleAtlas && this.puzzleSkeletons.every(({ isLoaded }) => isLoaded);
  }

  async loadPuzzleAssets(): Promise<void> {
    if (!this.roomEditor?.puzzles.length) return;
    const atlas = this.loadWhileShown('The pictures of the puzzles', () =>
      this.loader.loadPuzzleAtlas(),
    );
    await this.loadSkeletons(this.puzzleSkeletons);
    this.hasPuzzleAtlas = (await atlas) !== null;
    preloadSounds(...puzzleSounds);
  }

  /** Shows at once, without sounds, how the room looks after its puzzles were solved. */
  async showPuzzlesAsSolved(): Promise<void> {
    await this.loadSkeletons(this.puzzleSkeletons);
    const animations = this.roomEditor?.successPuzzleAnimations;
    const atOnce = animations?.map((one) => ({ ...one, delay: 0, keep: 0, sound: '' }));
    await playAnimationsTogether(atOnce, this.roomId);
  }

  /** Whether the pictures of the object are loaded, so that its animation can be seen. */
  isObjectLoaded(objectId: string): boolean {
    return this.getObjectParentWithId(objectId)?.isLoaded ?? false;
  }

  /**
   * Waits until the pictures of an object are loaded. Then smoke covers the object's place, and
   * disappears when the object is there. Resolves when the object has stopped sparkling.
   * `playSound` is called for the sounds of the smoke and of the sparks.
   */
  async playBuildAnimationWithId(
    objectId: string,
    playSound: (path: string) => void,
  ): Promise<void> {
    const group = this.getObjectParentWithId(objectId);
    if (!group) throw new Error(`房间 ${this.roomId} 的预制体中找不到 id 为 ${objectId} 的部件`);
    await this.loadSkeletons([group]);
    playSound(AudioPath.ITEM_BUILD_LOOP);
    const place = group.placeOf(objectId);
    const smoke = this.node.getComponentInChildren(BuildSmoke);
    const blowSmokeAway = place && (await smoke?.cover(place));
    await group.playUpgradeAnimation(objectId, () => {
      blowSmokeAway?.();
      playSound(AudioPath.POINT_RACING_SHOW);
    });
    // The animation may have been cut short, for example because the player left the page.
    blowSmokeAway?.();
  }

  async playCompleteAnimation(): Promise<void> {
    uiSound.play(AudioPath.POINT_RACING_SHOW);
    await Promise.all(this.objects.map((group) => group.playCompleteAnimation()));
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

  /**
   * Repeats a load until it succeeds, because a bad connection must not leave the room half empty.
   * Stops when the room is removed.
   */
  private loadWhileShown<T>(what: string, load: () => Promise<T>): Promise<T | null> {
    return retryLoadWhileWanted(`${what} of room ${this.roomId}`, load, () => this.node.isValid);
  }
}
