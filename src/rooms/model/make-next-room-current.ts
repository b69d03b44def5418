import { countAsPlay } from '../../core/acts';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { RoomInfoProvider } from './room-info-provider';

/**
 * Makes the next room the current one in the player's record. Returns false if the current room
 * isn't finished or is the last.
 */
export function makeNextRoomCurrent(): boolean {
  const { canGoNextRoom, nextRoom, roomId } = RoomInfoProvider.mainRoom;
  if (!canGoNextRoom || !nextRoom) return false;
  countAsPlay();
  RoomInfoProvider.sceneData.gotoScene(nextRoom.id);
  PlayerManager.sync();
  const { Analytics } = SDKManager;
  Analytics.trackEvent(AnalyticsSpot.StartLevel).parameter('level', roomId).flush();
  Analytics.trackEvent(AnalyticsSpot.FinishLevel).parameter('level', nextRoom.id).flush();
  Analytics.trackEvent('new_scene').parameter('scene_id', Number(nextRoom.id)).flush();
  return true;
}
