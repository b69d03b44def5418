import { pbMsg } from '../../src/protocol/messages';
import type { Run } from '../calendar';
import { type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { GiftBook } from './gift-book';
import { storeGiftsOrRefuse } from './lost-gifts';
import { storeUpload } from './save';

const { EnActivityType, EnCode } = pbMsg;

const book = new GiftBook('jigsaw-gifts');

/** Decides which puzzle pieces are rare for a player, and lets players give each other pieces. */
export const jigsaw: Feature = {
  routes: [
    playerRoute(pbMsg.NcJigsawProbGroup, probabilityGroup),
    playerRoute(pbMsg.NcGiveJigsaw, turnPieceIntoGift),
    playerRoute(pbMsg.NcReceiveJigsaw, receiveJigsaw),
    playerRoute(pbMsg.NcSearchReceiveJigsaw, giftState),
    playerRoute(pbMsg.NcGetJigsawExchangeRecord, giftHistory),
  ],
  onErase: (context, uid) => book.eraseNameAndLists(context, uid),
};

/**
 * Returns the group that decides how likely the player finds each piece. It depends on the player
 * and the run, so friends mostly lack different pieces, and each run makes other pieces rare.
 */
async function probabilityGroup(
  { player, tables }: PlayerContext,
  { activityId }: pbMsg.NcJigsawProbGroup,
) {
  const rules = tables.puzzleRules;
  const sum = [...`${player.uid}${activityId}`].reduce((all, one) => all + one.charCodeAt(0), 0);
  return [pbMsg.NsJigsawProbGroup.create({ activityId, group: rules[sum % rules.length]?.group })];
}

async function turnPieceIntoGift(context: PlayerContext, request: pbMsg.NcGiveJigsaw) {
  const { saveData, activityId, jigsawId } = request;
  const canBeSent = context.tables.jigsaws.some(({ point, send }) => point === jigsawId && send);
  if (!canBeSent) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  storeUpload(context, saveData);
  const change = await changePieceCount(context, activityId, jigsawId, -1);
  const recordId = await book.createGift(context, String(jigsawId), activityId);
  return [pbMsg.NsGiveJigsaw.create({ change, activityId, recordId })];
}

async function receiveJigsaw(
  context: PlayerContext,
  { saveData, recordId }: pbMsg.NcReceiveJigsaw,
) {
  storeUpload(context, saveData);
  const { itemId, activityId } = await book.markTaken(context, recordId);
  const jigsawId = Number(itemId);
  const change = await changePieceCount(context, activityId, jigsawId, 1, recordId);
  return [pbMsg.NsReceiveJigsaw.create({ change, activityId, jigsawId })];
}

/**
 * Returns the state of a gift. The reply contains the id of the giver or taker only if this is the
 * player who asks, because anybody may have received the link.
 */
async function giftState(context: PlayerContext, { recordId }: pbMsg.NcSearchReceiveJigsaw) {
  const { activityId, giver, taker } = await book.requireGift(context, recordId);
  requireOpenRun(context, activityId);
  const uid = [giver.uid, taker?.uid].find((party) => party === context.player.uid) ?? '';
  return [pbMsg.NsSearchReceiveJigsaw.create({ activityId, status: !!taker, uid })];
}

async function giftHistory(context: PlayerContext, request: pbMsg.NcGetJigsawExchangeRecord) {
  const { activityId, exchangeType } = request;
  const gifts = await book.list(context, exchangeType);
  const list = gifts
    .filter((gift) => gift.activityId === activityId)
    .map(({ itemId, row }) =>
      pbMsg.JigsawExchangeRecord.create({ ...row, jigsawId: Number(itemId) }),
    );
  return [pbMsg.NsGetJigsawExchangeRecord.create({ activityId, list })];
}

function requireOpenRun({ calendar, now }: PlayerContext, activityId: number): Run {
  const run = calendar.findOpenRun(EnActivityType.ACTIVITY_TYPE_JIGSAW, now);
  if (run?.activityId !== activityId) throw new Refusal(EnCode.CODE_ACTIVITY_END);
  return run;
}

/**
 * Adds one piece to the stored record, or removes one. Returns the change, so that the game can
 * make it in its own copy of the record, too.
 */
async function changePieceCount(
  context: PlayerContext,
  activityId: number,
  point: number,
  changeAmount: 1 | -1,
  recordId = '',
): Promise<pbMsg.UserDataChange> {
  const { endTime: until } = requireOpenRun(context, activityId);
  const { player } = context;
  const record = await player.readRecord();
  const data = record.activityData?.jigsawData;
  if (data?.activityId !== String(activityId)) throw new Refusal(EnCode.CODE_ACTIVITY_NOT_JOIN);
  const block = data.blocks.find((one) => one.point === point);
  const amount = (block?.value ?? 0) + changeAmount;
  if (amount < 0) throw new Refusal(EnCode.CODE_RESOURCE_NOT_ENOUGH);
  if (block) block.value = amount;
  else data.blocks.push(pbMsg.JigsawMap.create({ point, value: amount }));

  const activityType = EnActivityType.ACTIVITY_TYPE_JIGSAW;
  const change = { activityType, activityId, itemType: point, changeAmount, amount };
  if (changeAmount < 0) return player.changeRecord(record, ['activityData'], [change]);
  const type = pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE;
  const piece = pbMsg.RewardItem.create({ type, itemId: String(point), amount: 1 });
  return storeGiftsOrRefuse(context, record, {
    gifts: [piece],
    areas: ['activityData'],
    changes: [change],
    cause: recordId,
    until,
  });
}
