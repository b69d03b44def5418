import type { pbMsg } from '../protocol/messages';
import { type Areas, type DataKey, decodeAreas, pick } from './record-areas';
import { ResourceType } from './resource-type';

/** Fields of the record that also change for somebody who only looks round. */
const passing: ReadonlySet<string> = new Set([
  // What has been shown or offered, and where the player is.
  ...['runFlags', 'finishGuide', 'hadGuide', 'startViewOpen', 'hadShowRule', 'hadShowView'],
  ...['todayShowViewTimes', 'autoShow', 'autoPop', 'isTopSeen', 'cardCollect', 'refreshPage'],
  ...['giftBoxIds', 'triggeredGifts', 'curCupId'],
  // Producers that have recovered, new orders and new goods.
  ...['produceState', 'endCoolDownTs', 'produceCount', 'hasRecovered', 'recoverCount'],
  ...['doingTasks', 'lastAcceptTime', 'refreshTimeS', 'buyTimeS', 'goodsBuyData', 'shopShowData'],
  'powerBeginResetTimeS',
]);

/** Whether these areas differ in anything that the player would miss. */
export function hasPlayed(before: Areas, after: Areas, changed: readonly DataKey[]): boolean {
  const [old, present] = [before, after].map((areas) => withoutEnergy(areas, changed));
  return differs(old, present);
}

/** Energy comes back by itself, and whoever spends or buys some changes more than that. */
function withoutEnergy(areas: Areas, keys: readonly DataKey[]): pbMsg.UserData {
  const record = decodeAreas(pick(areas, keys));
  const { resourceData } = record;
  if (resourceData) {
    resourceData.resMap = resourceData.resMap.filter(({ type }) => type !== ResourceType.Power);
  }
  return record;
}

function differs(a: unknown, b: unknown): boolean {
  if (!isObject(a) || !isObject(b)) return a !== b;
  const names = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...names].some((name) => !passing.has(name) && differs(a[name], b[name]));
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
