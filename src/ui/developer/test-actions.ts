import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { GameSynchronizeKey } from '../../core/game-const';
import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';
import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import { DEVICE_ID_KEY } from '../../player/device-id';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts, rewardViews } from '../../player/ports';
import { swapRecordWithBackup } from '../../player/record-backups';
import { GetType, ResourceType } from '../../player/resource-type';
import { UpdateUnclaimedDisplayItem } from '../../player/server-changes';
import { LOGIN_KEY } from '../../player/stored-login';
import { pbMsg } from '../../protocol/messages';
import { gameControl } from '../../protocol/ports';
import { TabBarManager } from '../tabs/tab-bar-manager';
import { saveCount } from './save-count';
import { TestFun } from './test-fun';

export interface TestAction {
  /**
   * Key of the text that tells the tester what to enter. Without a prompt, the action needs no
   * input.
   */
  readonly prompt?: string;
  /** Closes the list of actions, because the tester wants to see the effect on the whole screen. */
  readonly closesList?: true;
  /** `from` is the position of the developer panel, in world coordinates. */
  run(from: Point, text: string): void;
}

export type TestActions = Readonly<Partial<Record<TestFun, TestAction>>>;

const addResourceAction = (type: ResourceType, amount: number): TestAction => ({
  run: (startWorldPoint) => {
    const options = { getType: GetType.None, price: 0, startWorldPoint };
    PlayerManager.instance.userResData.addResource(type, amount, options);
    PlayerManager.sync();
  },
});

const stars = addResourceAction(ResourceType.Star, 10_000);
const cupStars = addResourceAction(ResourceType.CupStar, 10_000);

/**
 * Whether a reset keeps the value that is stored under this key. It keeps the login and the device
 * id, so that the player stays the same. It also skips the player's record, because `resetData`
 * clears that separately.
 */
const isKeptAtReset = (key: string): boolean =>
  [LOGIN_KEY, DEVICE_ID_KEY, GameSynchronizeKey.UserDataKey].includes(key.split('/')[0] ?? '');

/**
 * Sample events that show whether the analytics services receive anything. Each press of the button
 * sends the next one.
 */
const sampleReports = [
  ['activate'],
  ['twice'],
  ['money_buy', { gift_id: 2000, price: 2000 }],
  ['register'],
] as const;
let nextReport = 0;

/**
 * Every feature can add actions of its own: it exports them as `testActions` from a file
 * `test-actions.ts` in its folder.
 */
export const testActions: TestActions = {
  [TestFun.AddDiamond]: addResourceAction(ResourceType.Diamond, 10_000),
  [TestFun.AddPower]: addResourceAction(ResourceType.Power, 200),
  [TestFun.AddExp]: addResourceAction(ResourceType.Exp, 50),
  [TestFun.AddCupStar]: cupStars,
  [TestFun.AddScratchCoin]: addResourceAction(ResourceType.ScratchCoin, 100),
  [TestFun.AddStar]: {
    run: (from) => {
      const { isInCupModule } = Entry.require(TabBarManager);
      (isInCupModule ? cupStars : stars).run(from, '');
    },
  },
  [TestFun.MinusPower]: {
    run: () => {
      const { userResData } = PlayerManager.instance;
      const energy = userResData.getResourceByType(ResourceType.Power);
      if (energy > 1) userResData.minusResource(ResourceType.Power, energy - 1);
      PlayerManager.sync();
    },
  },
  [TestFun.ResetData]: {
    closesList: true,
    run: () => {
      PrefUtils.clearAll(isKeptAtReset);
      PlayerManager.instance.resetData();
    },
  },
  [TestFun.GetProp]: {
    prompt: 'test_prompt_item',
    run: (from, itemId) => {
      PlayerManager.instance.userData.unclaimedData.addItem(itemId, GetType.None);
      EventManager.dispatch(UpdateUnclaimedDisplayItem);
      rewardViews.flyItem(pbMsg.RewardItem.create({ itemId, amount: 1 }), from);
      PlayerManager.sync();
    },
  },
  [TestFun.SetTime]: {
    prompt: 'test_prompt_time',
    run: (_, text) => {
      const time = parseLocalTime(text);
      if (time !== null) TickManager.syncLocalTime(time);
    },
  },
  [TestFun.SetDiamond]: {
    run: () => {
      const [event, parameters] = sampleReports[nextReport++ % sampleReports.length] ?? [''];
      playerPorts.report(event, parameters ?? {});
    },
  },
  [TestFun.ExchangeRecord]: {
    run: () => {
      PlayerManager.instance.stopAllSaving();
      swapRecordWithBackup();
      gameControl.restartGame();
    },
  },
  [TestFun.LogSyncCount]: {
    run: () => Logger.debug(`Saves since the login: ${saveCount.total}`),
  },
};

/**
 * Reads a year, month, day, hour and minute on the device's clock, separated by dots. Ignores
 * further parts, such as seconds. Returns a timestamp in seconds, or null for any other text.
 */
export function parseLocalTime(text: string): number | null {
  const numbers = text.split('.').slice(0, 5).map(Number);
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = numbers;
  const date = new Date(year, month - 1, day, hour, minute);
  const read = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  read.push(date.getHours(), date.getMinutes());
  return read.join('.') === numbers.join('.') ? date.getTime() / 1000 : null;
}
