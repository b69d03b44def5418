import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { StatusBarViewController } from '../../../src/ui/status/status-bar-view-controller';
import { defineBotFeature } from '../feature';
import { visibleNode } from '../visible-nodes';

/** Seconds. By then whatever was won has flown into its counter. */
const LONGEST_WAIT = 300;

/** By touch: what the player sees in the bar is what there is. */
export const feature = defineBotFeature((bot) => {
  /** When each counter was last seen to be right. */
  const rightAt = new Map<ResourceType, number>();
  return {
    watch: () => () => {
      for (const type of [ResourceType.Power, ResourceType.Diamond, ResourceType.Star]) {
        const owned = PlayerManager.instance.userResData.getResourceByType(type);
        const shown = Entry.getController(StatusBarViewController)?.shownAmount(type) ?? owned;
        const waited = bot.secondsPlayed - (rightAt.get(type) ?? bot.secondsPlayed);
        if (shown === owned || !rightAt.has(type)) rightAt.set(type, bot.secondsPlayed);
        else if (waited <= LONGEST_WAIT) continue;
        // Below a page that covers it the bar stands still, and what an open chest shows hasn't come yet.
        else if (!visibleNode('power_layer') || visibleNode('reward_view')) rightAt.delete(type);
        else {
          throw new Error(
            `For ${waited} s the bar has shown ${shown} ${ResourceType[type]}, not ${owned}.`,
          );
        }
      }
    },
  };
});
