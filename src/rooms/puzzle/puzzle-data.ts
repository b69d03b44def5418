import type { Node } from '../../engine';

/** The kinds of animations that a puzzle can play in a room. */
export enum RoomPuzzleAnimationType {
  /** Plays an animation of the skeleton that the target already has. */
  OBJECT_SPINE = 0,
  /** Gives the target the skeleton from `file`, and plays an animation of it. */
  SINGLE_SPINE = 1,
  /** Shows frames of an atlas on the target, one after the other. */
  SCRIPT_FRAME = 2,
  /** Shows or hides the target. */
  NODE_VISIBLE = 3,
}

export interface ChoiceAnimation {
  readonly type: RoomPuzzleAnimationType;
  readonly target?: Node | null;
  /**
   * Name of the skeleton's animation. For `SCRIPT_FRAME`, the common beginning of the frames'
   * names, which end with numbers from 1.
   */
  readonly name?: string;
  /** Name of the skeleton or atlas in the room's folder. */
  readonly file?: string;
  readonly loop?: boolean;
  /**
   * `delay`: seconds before the animation begins. `keep`: seconds after which it counts as
   * finished, even if it is still playing.
   */
  readonly delay?: number;
  readonly keep?: number;
  readonly frameRate?: number;
  readonly nodeVisible?: boolean;
  /** Path of a sound, and the seconds before it plays. */
  readonly sound?: string;
  readonly soundDelay?: number;
}

export interface PuzzleItem {
  readonly choiceAnimations: readonly ChoiceAnimation[];
  /** Played instead of `choiceAnimations` if the player made the wrong choice before. */
  readonly choiceAnimationsFromFail?: readonly ChoiceAnimation[];
  /** Shows the result of this choice when the player returns to the puzzle later. */
  readonly idleAnimations?: readonly ChoiceAnimation[];
}

/** A problem in a room, with a right and a wrong solution to choose from. */
export interface RoomPuzzle {
  /** Number of the puzzle in its room, from 1. */
  readonly id: number;
  /** The puzzle is skipped if this object is already built. */
  readonly objectId?: string;
  /** Text key of the question that the player sees. */
  readonly question?: string;
  /** Whether the wrong choice comes first on the screen. */
  readonly failForward?: boolean;
  readonly initAnimations?: readonly ChoiceAnimation[];
  readonly fineItem: PuzzleItem;
  readonly failItem: PuzzleItem;
  /** The place of the problem in the room. */
  readonly wrongNode?: Node | null;
  /**
   * A border that blinks round the problem. Its picture is a frame of an atlas among the room's
   * textures.
   */
  readonly borderAnimation?: {
    readonly anchorNode: Node;
    readonly atlas: string;
    readonly borderImage: string;
  };
  readonly focusAnimation?: {
    readonly focusNode: Node;
    readonly focusScale: number;
    readonly duration: number;
  };
}

export const choiceSounds = ({ fineItem, failItem }: RoomPuzzle): string[] =>
  [fineItem, failItem]
    .flatMap((item) => [...item.choiceAnimations, ...(item.choiceAnimationsFromFail ?? [])])
    .flatMap(({ sound }) => sound ?? []);
