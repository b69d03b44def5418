import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { PropType } from '../core/game-enum';
import { pbMsg } from '../protocol/messages';
import { mailIdOf } from './mail-ids';
import { reportLostReward, rewardReceivers } from './ports';
import { GetType, OrderType, type ResourceType } from './resource-type';
import type { UserDataModel } from './user-data-model';

const { EnActivityType } = pbMsg;

/** Sent when the items that wait for a free cell have changed. */
export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';

type Change = pbMsg.ResourceChange;

/**
 * Notes in the record that the player has this gift, as the server has done in its copy. The
 * server's `lost-gifts.ts` explains why.
 */
export function markGiftReceived({ userId, resData }: UserDataModel, occasion: string): void {
  resData.addOrderId(OrderType.Mail, mailIdOf(userId, occasion));
}

/**
 * Applies the server's changes to the player's record. The server reports the total after each
 * change, calculated from the record `sent`. Whatever the game has gained or spent since it sent
 * that record is added to the total.
 */
export function applyChanges(
  record: UserDataModel,
  changes: readonly Change[],
  sent: pbMsg.UserData,
  source = GetType.None,
): void {
  const totals = new Map<string, number>();
  // First adds the energy that recovered while the phone slept. Energy recovers only up to a limit,
  // so the recovered energy would be lost if energy from the server had already reached that limit.
  record.resData.countPower();
  for (const change of changes) applyChange(record, change, sent, totals, source);
}

function applyChange(
  record: UserDataModel,
  change: Change,
  sent: pbMsg.UserData,
  totals: Map<string, number>,
  source: GetType,
): void {
  const { activityType, activityId, itemType, itemId, changeAmount } = change;
  // The message contains the amount as a signed number, but the record stores it unsigned.
  const amount = change.amount >>> 0;
  // If a total changes twice, the second change starts from the total of the first one, not from
  // what was sent.
  const total = (key: string, now: number, sentTotal = 0): number => {
    const before = totals.get(key) ?? sentTotal;
    totals.set(key, amount);
    return Math.max(0, now + amount - before);
  };

  if (activityType === EnActivityType.ACTIVITY_TYPE_MATCH_CARD) {
    for (let i = 0; i < Math.abs(changeAmount); i++) {
      rewardReceivers.changeSeasonCard(itemId, changeAmount > 0);
    }
  } else if (activityType === EnActivityType.ACTIVITY_TYPE_JIGSAW && activityId) {
    const id = String(activityId);
    const { activityData } = record;
    // The reply can be so late that the live event has ended and opened again with a new id.
    if (activityData.jigsawData.activityId !== id) return;
    const before = piecesIn(sent, id).get(itemType);
    const now = countPieces(activityData.jigsawData, id).get(itemType) ?? 0;
    activityData.setUnplacedJigsawPieces(itemType, total(`piece ${itemType}`, now, before));
    EventManager.dispatch(EventName.UPDATE_JIGSAW);
  } else if (activityType === EnActivityType.ACTIVITY_TYPE_CANDY && !itemType) {
    const store = record.activityData.candyMatchData;
    if (store.activityId !== String(activityId)) return;
    store.candyNum = total('candy', store.candyNum, candyIn(sent).get(store.activityId));
    EventManager.dispatch(EventName.CANDY_NUM_CHANGE, changeAmount);
  } else if (activityType && activityId && !plainActivities.has(activityType)) {
    reportLostReward(`${changeAmount} of ${itemId} in activity type ${activityType}`);
  } else if (itemType === PropType.RESOURCE) {
    const type = Number(itemId) as ResourceType;
    const { resData } = record;
    const isSet = resData.setResourceByType(
      type,
      total(`resource ${type}`, resData.getResourceByType(type), resourcesIn(sent).get(type)),
    );
    if (!isSet) return;
    resData.trackResEvent(type, changeAmount, source);
    EventManager.dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: changeAmount,
      animationPoint: { x: 0, y: 0 },
      isNotShowAnimation: true,
    });
  } else if (itemType === PropType.ITEM) {
    const { unclaimedItemData } = record.unclaimedData;
    const now = unclaimedItemData.countOf(itemId);
    unclaimedItemData.setItemData(itemId, total(`item ${itemId}`, now, itemsIn(sent).get(itemId)));
    EventManager.dispatch(UpdateUnclaimedDisplayItem);
  } else {
    reportLostReward(`${changeAmount} of ${itemId}, prop type ${itemType}`);
  }
}

/** Returns what the server changed in a record that was sent to it. */
export function changesBetween(sent: pbMsg.UserData, theirs: pbMsg.UserData): Change[] {
  const activityId = theirs.activityData?.jigsawData?.activityId ?? '';
  const resource = { itemType: PropType.RESOURCE };
  const item = { itemType: PropType.ITEM };
  return [
    ...differences(resourcesIn(sent), resourcesIn(theirs), (type) => ({
      ...resource,
      itemId: String(type),
    })),
    ...differences(itemsIn(sent), itemsIn(theirs), (itemId) => ({ ...item, itemId })),
    ...differences(piecesIn(sent, activityId), piecesIn(theirs, activityId), (point) => ({
      activityType: EnActivityType.ACTIVITY_TYPE_JIGSAW,
      activityId: Number(activityId),
      itemType: point,
    })),
    ...differences(candyIn(sent), candyIn(theirs), (runId) => ({
      activityType: EnActivityType.ACTIVITY_TYPE_CANDY,
      activityId: Number(runId),
    })),
  ];
}

/**
 * Live events whose changes go to the player's ordinary resources and items. A change from any
 * other live event is reported as a lost reward, unless it was handled separately.
 */
const plainActivities: ReadonlySet<number> = new Set([
  EnActivityType.ACTIVITY_TYPE_FIREFLY,
  EnActivityType.ACTIVITY_TYPE_CANDY,
]);

function differences<Key>(
  before: ReadonlyMap<Key, number>,
  after: ReadonlyMap<Key, number>,
  describe: (key: Key) => Partial<Change>,
): Change[] {
  return [...new Set([...before.keys(), ...after.keys()])].flatMap((key) => {
    const amount = after.get(key) ?? 0;
    const changeAmount = amount - (before.get(key) ?? 0);
    if (changeAmount === 0) return [];
    return [pbMsg.ResourceChange.create({ ...describe(key), amount, changeAmount })];
  });
}

const resourcesIn = ({ resourceData }: pbMsg.UserData): Map<number, number> =>
  new Map(resourceData?.resMap.map(({ type, value }) => [type, value]));

const itemsIn = ({ propertyData }: pbMsg.UserData): Map<string, number> =>
  new Map(propertyData?.unclaimedDatas.map(({ itemId, count }) => [itemId, count]));

/** Returns the amount of candy, by the id of the live event in which it was collected. */
const candyIn = ({ activityData }: pbMsg.UserData): Map<string, number> => {
  const store = activityData?.candyMatchData;
  return new Map(store ? [[store.activityId, store.candyNum]] : []);
};

const piecesIn = ({ activityData }: pbMsg.UserData, activityId: string): Map<number, number> =>
  countPieces(activityData?.jigsawData, activityId);

/**
 * Returns the number of jigsaw pieces of each kind. Pieces with another `activityId` are from an
 * earlier time that the event was open, and don't count.
 */
const countPieces = (
  jigsaw: pbMsg.JigsawData | null | undefined,
  activityId: string,
): Map<number, number> =>
  new Map(
    jigsaw?.activityId === activityId
      ? jigsaw.blocks.map(({ point, value }) => [point, value])
      : [],
  );

declare module '../core/event-name' {
  interface EventPayloads {
    [UpdateUnclaimedDisplayItem]: [];
  }
}
