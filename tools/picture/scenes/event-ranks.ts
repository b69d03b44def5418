import { botFace, combineSeeds } from '../../../server/features/ranks/bots';
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { Finger } from '../../../src/engine/host/node/finger';
import { passSettings } from '../../../src/passcard/model/pass-settings';
import { rankings } from '../../../src/passcard/rank/ports';
import { RankPages } from '../../../src/passcard/rank/rank-pages';
import { type RankName, rankSettings } from '../../../src/passcard/rank/rank-settings';
import { rankControllers, rankWindowOf } from '../../../src/passcard/rank/rank-view-controllers';
import { rankingOf } from '../../../src/passcard/rank/ranking-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import {
  openGameWithStatusBar,
  openMainScreen,
  openWindow,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';

const { RANK_TYPE_GROUP } = pbMsg.EnRankType;

/**
 * Fills the ranking with sample players, in place of the pages that the server would send. The
 * group has players with all business cards, and the player's own row is among the first ones.
 */
async function loadSample(this: RankPages, { rankType = 0 }): Promise<boolean> {
  const isGroup = rankType === RANK_TYPE_GROUP;
  const rankList = Array.from({ length: 30 }, (_, index) =>
    Object.assign(botFace(combineSeeds(rankType, index), 18), {
      rankId: index + 1,
      value: Math.round(640 * 0.93 ** index),
      ...(isGroup && { businessCard: `18030${index % 5}` }),
    }),
  );
  const own = isGroup ? { selfRank: 3, selfValue: 554 } : { selfRank: 18, selfValue: 186 };
  this.data = pbMsg.NsGetActivityRank.create({ rankList, ...own });
  this.isFullyLoaded = true;
  return true;
}

/** The taps that lead from the window of the ranking to each state. */
const states: Readonly<Record<string, readonly string[]>> = {
  day: [],
  yesterday: ['ystday_btn'],
  group: ['group_tab', 'content/rank_item/right/gift'],
  total: ['total_tab'],
  rule: ['rank_view/panel/tip'],
  choice: ['group_tab', 'refresh_btn', 'group06'],
};

/**
 * The ranking of a live event. `--state` is "award" or a key of `states`, followed by the name of
 * the event, such as total-pet.
 */
export const scene: Scene = async (context) => {
  const [state = '', event = 'rose'] = (context.state || 'day').split('-');
  const name = event as RankName;
  await openGameWithStatusBar(context);
  PlayerManager.instance.userData.playerData.level = 12;
  await openMainScreen(context);
  setTestActivities({ type: passSettings[name].activityType, opensIn: -90_000, closesIn: 300_000 });
  overrideSlot(rankings, { [name]: {} });
  RankPages.prototype.uploadScoreAndLoad = loadSample;
  const ranking = Object.assign(rankingOf(name), {
    requestRankGroup: async () => 3,
    requestMaxSltGroup: async () => 10,
  });
  ranking.markRulesSeen();

  if (state === 'award') {
    const propsId = ranking.prizePropsIdAt(RANK_TYPE_GROUP, 2);
    const record = pbMsg.ActivityRankSettleRecord.create({
      rankType: RANK_TYPE_GROUP,
      rank: 2,
      score: 1730,
      propsId,
    });
    await openWindow(context, Entry.require(rankControllers.award[name]), record);
  } else {
    const taps = states[state];
    if (!taps) throw new Error(`The states are: ${Object.keys(states).join(', ')}, award.`);
    await openWindow(context, rankWindowOf(name));
    for (const path of taps) {
      await waitForWindow(context);
      await playSeconds(context, 0.5);
      new Finger(context.screen).tap(path);
    }
  }
  await waitForWindow(context);
  await playSeconds(context, 1);
};

scene.shots = [
  ...Object.keys(states),
  'award',
  ...Object.keys(rankSettings).flatMap((name) => (name === 'rose' ? [] : `total-${name}`)),
];
