/*
 * Opens the ranking tab with made-up pages and then taps or calls its way to the chosen state. The
 * clock, the player's score, the league data and the page loader are replaced before the tab is
 * entered, because entering it reads them. The replacements sit on shared instances and on a
 * prototype, so they stay in force after the scene.
 */
import { Entry } from '../../../src/core/entry';
import { TickManager } from '../../../src/core/tick-manager';
import { Finger } from '../../../src/engine/host/node/finger';
import { League } from '../../../src/passcard/league/league';
import { LeagueList } from '../../../src/passcard/league/league-list';
import { citiesOf, provinces } from '../../../src/passcard/league/regions';
import {
  TabPastRankViewController,
  TabRankHonorViewController,
  TabRankRewardViewController,
  TabRankTipViewController,
} from '../../../src/passcard/league/side-windows';
import { weekRewardPropsId } from '../../../src/passcard/league/week';
import { RankPages } from '../../../src/passcard/rank/rank-pages';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../../src/ui/tabs/tab-stage';
import { openGameWithStatusBar, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';
import { wearDecorations } from '../wear-decorations';

const GRADE = 7;
const names = ['桂花糕', '一只橘猫', '晚风', '小满', '不想起床的小兔子', 'Momo', '星星糖'];
/**
 * One title serves the ranking rows, the league data and the honors window. Rows copy it before
 * they change the rank.
 */
const peakTitle = pbMsg.TitleInfo.create({ title: 1, rankId: 8, rankTitleId: 1, isSelect: true });

/** Replaces the pages of the ranking that the server would send. */
async function loadSample(this: RankPages, { rankType }: { rankType?: number }): Promise<boolean> {
  const isWeek = rankType === pbMsg.EnRankType.RANK_TYPE_WEEK;
  // The values fall from 13 times the base to twice the base: 1131 to 174 for the week, 93,769 to
  // 14,426 otherwise. Rows 0, 3, 6 and 9 carry a title with rank 2, 5, 8 and 11. Names repeat
  // after seven rows.
  const rankList = Array.from({ length: 12 }, (_, index) =>
    pbMsg.Rank.create({
      rankId: index + 1,
      nickName: names[index % names.length],
      level: 40 - index,
      value: (isWeek ? 87 : 7213) * (13 - index),
      systemAvatar: `18010${1 + ((index * 3) % 8)}`,
      avatarBox: `18020${index % 5}`,
      businessCard: `18030${index % 5}`,
      weekRankGrade: 10 - (index % 10),
      title: index % 3 === 0 ? { ...peakTitle, rankId: index + 2 } : null,
    }),
  );
  // In the week the player is third, and 957 is 87 times 11, the value of the third row. Change
  // both together. In the other rankings the player is far below the twelve rows, with the same
  // 5120 that the scene sets as the star total.
  const own = isWeek ? { selfRank: 3, selfValue: 957 } : { selfRank: 1286, selfValue: 5120 };
  this.data = pbMsg.NsGetActivityRank.create({ rankList, ...own });
  // The sample is a single page, so the list is marked as complete.
  this.isFullyLoaded = true;
  return true;
}

/** For each state, the nodes to tap on the page, or a function that leads to the state. */
const states: Readonly<Record<string, readonly string[] | (() => unknown)>> = {
  week: [],
  gift: ['content/rank_item/right/gift'],
  peak: ['tab_peak'],
  cards: ['tab_peak'],
  region: ['tab_region'],
  choice: ['tab_region'],
  offline: [],
  rules: ['star_icon'],
  tip: ['header/tip'],
  honors: () => void Entry.require(TabRankHonorViewController).ask({ won: [peakTitle] }),
  async past() {
    const list = new LeagueList('peak', true);
    // The page is requested before the window opens, so the window gets a list that is already
    // filled.
    await list.requestNextPage();
    Entry.require(TabPastRankViewController).showView(list);
  },
  settled() {
    // The reward is looked up for the same grade and rank that the record below carries.
    const propsId = weekRewardPropsId(GRADE, 2);
    const week = { rank: 2, score: 1240, propsId, activityParam: String(GRADE) };
    const result = pbMsg.ActivityRankSettleRecord.create(week);
    void Entry.require(TabRankRewardViewController).showRankAwardPanel(result);
  },
};

/** The ranking tab and its windows. `--state` is a key of `states`. */
export const scene: Scene = async (context) => {
  const name = context.state || 'week';
  const state = states[name];
  // Stops before the game is opened, and the message lists the valid names.
  if (!state) throw new Error(`The states are: ${Object.keys(states).join(', ')}.`);
  await openGameWithStatusBar(context);
  // The states cards and peak tap the same tab. The decorations make the difference.
  if (name === 'cards') wearDecorations(3);
  // Fixes the game's clock, so that times on the page do not depend on the day of the run.
  // `Date.parse` gives milliseconds and the clock takes seconds.
  TickManager.syncTimestamp(Date.parse('2025-03-05T10:00:00+08:00') / 1000);
  PlayerManager.instance.userData.playerData.totalBornStar = 5120;
  // Picks the first province that has a city, so that the city lookup below finds one. If there is
  // none, the province is 0.
  const province = provinces().find(({ id }) => citiesOf(id).length > 0)?.id ?? 0;
  const isOnline = name !== 'offline';
  // Offline sets the stage to 0 and lets both requests answer false. Choice sets the province to
  // 0, which is how it differs from region although both tap the same tab.
  Object.assign(League.instance, {
    CurStage: isOnline ? GRADE : 0,
    ProvinceId: name === 'choice' ? 0 : province,
    CityId: citiesOf(province)[0]?.id,
    rankTitles: [peakTitle],
    requestRegionInfo: async () => isOnline,
    requestHonor: async () => isOnline,
  });
  // Set on the prototype, so it reaches lists that are created later. The replacement uses `this`,
  // so it must not become an arrow function.
  RankPages.prototype.uploadScoreAndLoad = loadSample;
  Entry.require(TabRankTipViewController).viewDidDisappear();

  const tabs = Entry.require(TabBarManager);
  tabs.chooseModule();
  // `Promise.resolve` gives the screen a promise to wait for even if there is no current tab.
  await context.screen.runUntilSettled(
    Promise.resolve(tabs.currentTabViewController?.enter(TabStage.Rank)),
  );
  await waitForWindow(context);
  // Runs after the tab has settled, because the paths name nodes on the page. An empty list, as
  // for week, taps nothing.
  if (typeof state === 'function') await state();
  else for (const path of state) new Finger(context.screen).tap(path);
  await waitForWindow(context);
  await playSeconds(context, 0.8);
};

scene.shots = Object.keys(states);
