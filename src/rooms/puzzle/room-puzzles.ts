import { PuzzleModel } from '../../config/models';
import { SDKManager } from '../../platform/sdk-manager';
import { pay } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { RoomPuzzleStep } from '../editor/room-editor';
import { RoomInfoProvider } from '../model/room-info-provider';

/** What the player has at least when the puzzles of a room begin. */
const STARS = 40;

const { Star } = ResourceType;

/** The puzzles with which a room may begin: how far the player is, and what a choice costs. */
export const roomPuzzles = {
  /** The server's switch. */
  isEnabled: true,

  /** By the table; the room's own prefab shows them. */
  get isUnfinished(): boolean {
    const { currentRoomId, puzzleId, puzzleStep } = RoomInfoProvider.sceneData;
    const count = PuzzleModel.modelsArray.filter(({ room }) => room === currentRoomId).length;
    if (puzzleId === count) return count > 0 && puzzleStep !== RoomPuzzleStep.SOLVED;
    return puzzleId < count;
  },

  get hasUnfinishedPuzzle(): boolean {
    return this.isEnabled && !RoomInfoProvider.sceneData.hasAnyObjectBuilt() && this.isUnfinished;
  },

  /** Never more than the player has: who can't pay chooses for nothing. */
  priceOf(puzzle: number): number {
    const { currentRoomId } = RoomInfoProvider.sceneData;
    const row = PuzzleModel.modelsArray.find(
      ({ room, puzzleID }) => room === currentRoomId && puzzleID === puzzle,
    );
    const price = row?.itemPrice ?? 0;
    return PlayerManager.instance.userResData.getResourceByType(Star) >= price ? price : 0;
  },

  /** Only what is missing: coming back often makes nobody rich. */
  topUpStars(): void {
    const { userResData } = PlayerManager.instance;
    const missing = STARS - userResData.getResourceByType(Star);
    if (missing <= 0) return;
    userResData.addResource(Star, missing, {
      getType: GetType.FreePuzzle,
      isNotShowAnimation: true,
    });
  },

  /** Pays the price that the player saw, and keeps the choice. */
  choose(puzzle: number, isFine: boolean, price: number): boolean {
    if (price !== this.priceOf(puzzle)) return false;
    if (!pay(Star, price)) return false;
    const step = isFine ? RoomPuzzleStep.SOLVED : RoomPuzzleStep.ERROR;
    RoomInfoProvider.sceneData.updateScenePuzzle(puzzle, step);
    PlayerManager.sync();
    return true;
  },
};

/** Tells the analytics of each choice that a guide makes, from 1 up; 0 stands for the question. */
export function reportPuzzle(choice: number): void {
  SDKManager.Analytics.trackEvent('AnimationTwoandOne').parameter('TwoandOne_id', choice).flush();
}
