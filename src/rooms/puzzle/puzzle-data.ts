import type { Node } from '../../engine';

/** How something in a room moves for a puzzle. */
export enum RoomPuzzleAnimationType {
  /** An animation of the skeleton on the target. */
  OBJECT_SPINE = 0,
  /** The target gets a skeleton of its own. */
  SINGLE_SPINE = 1,
  /** Frames of an atlas, one after the other. */
  SCRIPT_FRAME = 2,
  /** The target comes or goes. */
  NODE_VISIBLE = 3,
}

export interface ChoiceAnimation {
  readonly type: RoomPuzzleAnimationType;
  readonly target?: Node | null;
  /** Of the animation; or how the names of all frames begin, before their numbers from 1. */
  readonly name?: string;
  /** Skeleton or atlas in the room's folder. */
  readonly file?: string;
  readonly loop?: boolean;
  /** Seconds before it begins, and until it counts as over. */
  readonly delay?: number;
  readonly keep?: number;
  readonly frameRate?: number;
  readonly nodeVisible?: boolean;
  /** Path of a sound, and seconds before it. */
  readonly sound?: string;
  readonly soundDelay?: number;
}

export interface PuzzleItem {
  readonly choiceAnimations: readonly ChoiceAnimation[];
  /** In place of them when the player was wrong before. */
  readonly choiceAnimationsFromFail?: readonly ChoiceAnimation[];
  /** Where the player left off with this choice. */
  readonly idleAnimations?: readonly ChoiceAnimation[];
}

/** A scene of a room with a problem and two ways out. */
export interface RoomPuzzle {
  /** Its number in the room, from 1. */
  readonly id: number;
  /** It is gone once this is built. */
  readonly objectId?: string;
  /** Key of what the player is asked. */
  readonly question?: string;
  /** The wrong way out stands first. */
  readonly failForward?: boolean;
  readonly initAnimations?: readonly ChoiceAnimation[];
  readonly fineItem: PuzzleItem;
  readonly failItem: PuzzleItem;
  /** Where the problem is. */
  readonly wrongNode?: Node | null;
  /** A picture that blinks round the problem: a frame of an atlas among the room's textures. */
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

/** What its two ways out let hear. */
export const choiceSounds = ({ fineItem, failItem }: RoomPuzzle): string[] =>
  [fineItem, failItem]
    .flatMap((item) => [...item.choiceAnimations, ...(item.choiceAnimationsFromFail ?? [])])
    .flatMap(({ sound }) => sound ?? []);
