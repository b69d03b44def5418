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
  ...['produceSeed', 'powerBeginResetTimeS', 'bubbles'],
]);

/** Whether these areas differ in anything that the player has done, and would miss. */
export function hasPlayed(before: Areas, after: Areas, changed: readonly DataKey[]): boolean {
  const [old, present] = [read(before, changed), read(after, changed)];
  return present.energy < old.energy || differs(old.record, present.record);
}

/** Energy stands apart: it comes back by itself, but is only spent by play. */
function read(areas: Areas, keys: readonly DataKey[]) {
  const record = decodeAreas(pick(areas, keys));
  const { resMap = [] } = record.resourceData ?? {};
  const isEnergy = ({ type }: pbMsg.ResMap) => type === ResourceType.Power;
  const energy = resMap.find(isEnergy)?.value ?? 0;
  if (record.resourceData) record.resourceData.resMap = resMap.filter((one) => !isEnergy(one));
  return { record, energy };
}

function differs(a: unknown, b: unknown): boolean {
  if (!isObject(a) || !isObject(b)) return a !== b;
  const names = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...names].some((name) => {
    // Some producers fill the free cells of an open board by themselves.
    const isPassing = passing.has(name) || (name === 'item' && !a[name]);
    return !isPassing && differs(a[name], b[name]);
  });
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
