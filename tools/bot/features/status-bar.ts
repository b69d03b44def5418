import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { StatusBarViewController } from '../../../src/ui/status/status-bar-view-controller';
import { defineBotFeature } from '../feature';
import { visibleNode } from '../visible-nodes';

/** Seconds after which every reward must have flown into its counter. */
const LONGEST_WAIT = 300;

/** Checks that the status bar shows what the player owns. This is only possible with a screen. */
export const feature = defineBotFeature((bot) => {
  /** For each counter, the seconds of play at which it was last correct. */
  const rightAt = new Map<ResourceType, number>();
  return {
    explainChangesFromNow: () => () => {
      for (const type of [ResourceType.Power, ResourceType.Diamond, ResourceType.Star]) {
        const owned = PlayerManager.instance.userResData.getResourceByType(type);
        const shown = Entry.getController(StatusBarViewController)?.shownAmount(type) ?? owned;
        const waited = bot.secondsPlayed - (rightAt.get(type) ?? bot.secondsPlayed);
        if (shown === owned || !rightAt.has(type)) rightAt.set(type, bot.secondsPlayed);
        else if (waited <= LONGEST_WAIT) continue;
        // While a page covers the status bar, the bar isn't updated. Rewards in an open chest
        // aren't counted yet either.
        else if (!visibleNode('power_layer') || visibleNode('reward_view')) rightAt.delete(type);
        else {
          throw new Error(
            `For ${waited} s, the status bar has shown ${shown} ${ResourceType[type]}, but the player has ${owned}.`,
          );
        }
      }
    },
  };
});
