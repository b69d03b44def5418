import { PuzzleModel } from '../../config/models';
import { withoutCountingAsPlay } from '../../core/acts';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { RoomInfoProvider } from './room-info-provider';
import { RoomPuzzleStep } from './user-scene-data-model';

const { Star } = ResourceType;
const { UNSOLVED, ERROR, SOLVED } = RoomPuzzleStep;

const rows = () =>
  PuzzleModel.modelsArray.filter(({ room }) => room === RoomInfoProvider.sceneData.currentRoomId);

/** The puzzles that some rooms begin with: how many are solved, and what a choice costs. */
export const roomPuzzles = {
  /** Set by the server, which can turn the puzzles off. */
  isEnabled: true,

  /** Number of the puzzle that the player has to solve next, from 1; null if all are solved. */
  get nextPuzzleId(): number | null {
    const { puzzleId, puzzleStep } = RoomInfoProvider.sceneData;
    const id = puzzleStep === SOLVED ? puzzleId + 1 : Math.max(puzzleId, 1);
    return id <= rows().length ? id : null;
  },

  /** Whether the player has to solve puzzles before anything in the room can be built. */
  get hasUnfinishedPuzzle(): boolean {
    const { sceneData } = RoomInfoProvider;
    return this.isEnabled && !sceneData.hasAnyObjectBuilt() && this.nextPuzzleId !== null;
  },

  /**
   * Returns what a choice in this puzzle costs, in stars. A player who has fewer stars chooses for
   * free, so the result is then 0.
   */
  priceIfAffordable(puzzleId: number): number {
    const price = rows().find(({ puzzleID }) => puzzleID === puzzleId)?.itemPrice ?? 0;
    return PlayerManager.instance.userResData.getResourceByType(Star) >= price ? price : 0;
  },

  /**
   * Gives the player enough stars for all choices in the room's puzzles, even if each first choice
   * is wrong. The record then says that the player has reached the first puzzle, so each room gives
   * its stars only once.
   */
  giveStarsForChoices(): void {
    const { sceneData } = RoomInfoProvider;
    if (sceneData.puzzleId > 0) return;
    const stars = rows().reduce((sum, { itemPrice }) => sum + 2 * itemPrice, 0);
    const how = { getType: GetType.FreePuzzle, isNotShowAnimation: true };
    withoutCountingAsPlay(() => PlayerManager.instance.userResData.addResource(Star, stars, how));
    sceneData.updateScenePuzzle(1, UNSOLVED);
    PlayerManager.sync();
  },

  /**
   * Pays for a choice and saves it. Returns false and changes nothing if the price is no longer the
   * one that the player saw, if this puzzle isn't the next one, or if the player repeats the wrong
   * choice.
   */
  payAndSaveChoice(puzzleId: number, isFine: boolean, seenPrice: number): boolean {
    const { sceneData } = RoomInfoProvider;
    const step = isFine ? SOLVED : ERROR;
    const isRepeated = sceneData.puzzleId === puzzleId && sceneData.puzzleStep === step;
    if (isRepeated || puzzleId !== this.nextPuzzleId) return false;
    if (seenPrice !== this.priceIfAffordable(puzzleId)) return false;
    if (!PlayerManager.instance.userResData.minusResource(Star, seenPrice)) return false;
    sceneData.updateScenePuzzle(puzzleId, step);
    PlayerManager.sync();
    return true;
  },
};
