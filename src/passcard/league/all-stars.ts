import { SceneModel } from '../../config/models';
import { ResourceType } from '../../player/resource-type';
import type { UserDataModel } from '../../player/user-data-model';

/** Once for each record: the stars that it holds and all that it has spent on rooms. */
export function countAllStars({ playerData, sceneData, resData }: UserDataModel): void {
  if (playerData.hasSetTotalStar) return;
  const room = Number.parseInt(sceneData.id, 10);
  const built = SceneModel.modelsArray.filter(
    ({ id, belongArea }) => belongArea < room || sceneData.unlockObjects.includes(id),
  );
  const spent = built.reduce((sum, { unlockMagicnum }) => sum + unlockMagicnum, 0);
  const counted = spent + resData.getResourceByType(ResourceType.Star);
  // The server may have ranked the running count already, and a score never falls.
  playerData.totalBornStar = Math.max(playerData.totalBornStar, counted);
  playerData.hasSetTotalStar = true;
}
