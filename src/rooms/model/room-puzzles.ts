import { PuzzleModel } from '../../config/models';
import { byItself } from '../../core/acts';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { RoomInfoProvider } from './room-info-provider';
import { RoomPuzzleStep } from './user-scene-data-model';

/** What the player has at least when the puzzles of a room begin. */
const LEAST_STARS = 40;

const { Star } = ResourceType;
const { SOLVED, ERROR } = RoomPuzzleStep;

const rows = () =>
  PuzzleModel.modelsArray.filter(({ room }) => room === RoomInfoProvider.sceneData.currentRoomId);

/** The puzzles with which a room may begin: how far the player is, and what a choice costs. */
export const roomPuzzles = {
  /** The server's switch. */
  isEnabled: true,

  /** Number of the puzzle that the player is at, from 1; null when all are solved. */
  get currentId(): number | null {
    const { puzzleId, puzzleStep } = RoomInfoProvider.sceneData;
    const id = puzzleStep === SOLVED ? puzzleId + 1 : Math.max(puzzleId, 1);
    return id <= rows().length ? id : null;
  },

  get hasUnfinishedPuzzle(): boolean {
    const { sceneData } = RoomInfoProvider;
    return this.isEnabled && !sceneData.hasAnyObjectBuilt() && this.currentId !== null;
  },

  /** Never more than the player has: a player who can't pay chooses for free. */
  priceOf(puzzleId: number): number {
    const price = rows().find(({ puzzleID }) => puzzleID === puzzleId)?.itemPrice ?? 0;
    return PlayerManager.instance.userResData.getResourceByType(Star) >= price ? price : 0;
  },

  /** Only what is missing, so that restarting earns nothing. */
  topUpStars(): void {
    const { userResData } = PlayerManager.instance;
    const missing = LEAST_STARS - userResData.getResourceByType(Star);
    if (missing <= 0) return;
    const how = { getType: GetType.FreePuzzle, isNotShowAnimation: true };
    byItself(() => userResData.addResource(Star, missing, how));
  },

  /**
   * Pays the price that the player saw and saves the choice. Returns false, with nothing changed, for
   * another price, a solved puzzle, or the wrong choice a second time.
   */
  choose(puzzleId: number, isFine: boolean, seenPrice: number): boolean {
    const { sceneData } = RoomInfoProvider;
    const step = isFine ? SOLVED : ERROR;
    const isRepeated = sceneData.puzzleId === puzzleId && sceneData.puzzleStep === step;
    if (isRepeated || puzzleId !== this.currentId) return false;
    if (seenPrice !== this.priceOf(puzzleId)) return false;
    if (!PlayerManager.instance.userResData.minusResource(Star, seenPrice)) return false;
    sceneData.updateScenePuzzle(puzzleId, step);
    PlayerManager.sync();
    return true;
  },
};
