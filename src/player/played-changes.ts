import type { pbMsg } from '../protocol/messages';
import { type Areas, type DataKey, decodeAreas, pick } from './record-areas';
import { ResourceType } from './resource-type';

/** Fields of the record that also change for somebody who only looks round. */
const passing: ReadonlySet<string> = new Set(
  [
    // What has been shown or offered, and where the player is.
    'watchedStory runFlags finishGuide hadGuide startViewOpen hadShowRule hadShowView',
    'todayShowViewTimes autoShow autoPop isTopSeen cardCollect refreshPage',
    'giftBoxIds triggeredGifts adGiftBoxData curCupId',
    // Producers that have recovered, new orders and new goods.
    'produceState endCoolDownTs hasRecovered recoverCount produceSeed powerBeginResetTimeS bubbles',
    'doingTasks lastAcceptTime refreshTimeS buyTimeS goodsBuyData shopShowData',
    // Guests that come to a board, and leave it again.
    'payload butterFlyData balloonData scorePool lastSendTs',
    'lastEventTimes eventProduceCount eventCatchCount ranking',
  ].flatMap((names) => names.split(' ')),
);

/** `BoxItemState.Unlock` */
const OPEN = 2;

/** Whether these areas differ in anything that the player has done, and would miss. */
export function hasPlayed(before: Areas, after: Areas, changed: readonly DataKey[]): boolean {
  const [old, present] = [read(before, changed), read(after, changed)];
  // A new day renews much by itself. What was played before it has been saved apart.
  if (present.day > old.day) return false;
  return present.energy < old.energy || differs(old.record, present.record);
}

/** Energy stands apart: it comes back by itself, but is only spent by play. */
function read(areas: Areas, keys: readonly DataKey[]) {
  const record = decodeAreas(pick(areas, keys));
  const { resMap = [], onlineDay: day = 0 } = record.resourceData ?? {};
  const isEnergy = ({ type }: pbMsg.ResMap) => type === ResourceType.Power;
  const energy = resMap.find(isEnergy)?.value ?? 0;
  if (record.resourceData) record.resourceData.resMap = resMap.filter((one) => !isEnergy(one));
  return { record, energy, day };
}

function differs(a: unknown, b: unknown): boolean {
  if (!isObject(a) || !isObject(b)) return a !== b;
  const names = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...names].some((name) => !isPassing(name, a, b) && differs(a[name], b[name]));
}

function isPassing(name: string, a: Fields, b: Fields): boolean {
  // Some producers fill the free cells of an open board by themselves.
  if (name === 'item') return !a[name];
  // A box comes open by itself, but only taps empty it.
  if (name === 'unlockState') return b[name] === OPEN;
  if (name === 'produceCount') return !a.hasRecovered || Number(b[name]) >= Number(a[name]);
  return passing.has(name);
}

type Fields = Readonly<Record<string, unknown>>;

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
