import { SceneModel } from '../../config/models';
import { ResourceType } from '../../player/resource-type';
import type { UserDataModel } from '../../player/user-data-model';

/**
 * Counts the stars that the player has ever earned: those that are left and those spent on rooms.
 * This happens once for each player; afterwards, the total grows with each star.
 */
export function initTotalStarsOnce({ playerData, sceneData, resData }: UserDataModel): void {
  if (playerData.hasSetTotalStar) return;
  const room = Number.parseInt(sceneData.id, 10);
  const built = SceneModel.modelsArray.filter(
    ({ id, belongArea }) => belongArea < room || sceneData.unlockObjects.includes(id),
  );
  const spent = built.reduce((sum, { unlockMagicnum }) => sum + unlockMagicnum, 0);
  const counted = spent + resData.getResourceByType(ResourceType.Star);
  // Keeps the larger number. The server may already have ranked the player by the stars counted so
  // far, and a score must never fall.
  playerData.totalBornStar = Math.max(playerData.totalBornStar, counted);
  playerData.hasSetTotalStar = true;
}
