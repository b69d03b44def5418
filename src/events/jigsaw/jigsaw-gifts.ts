import { ActivityManager } from '../../activities/activity-manager';
import { findGiftLink, forgetGiftLink, shareGift } from '../../activities/links/gift-links';
import { JigsawModel } from '../../config/models';
import { countAct } from '../../core/acts';
import { ShareType } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { until } from '../../core/until';
import type { LaunchQuery } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { JigsawController } from './jigsaw-controller';

/* Spare pieces go to friends by link. The server holds a piece until somebody takes it. */

const { EnCode, EnMid } = pbMsg;

/** What links call such a gift. */
const JIGSAW_GIFT = 'jigsaw';
/** Sixteen characters, and the id of the run. */
const RECORD_ID = /^\w{16}([1-9]\d{0,15})$/;
/** Below it a link must not disturb the first steps. */
const LINK_LEVEL = 4;

export interface PieceGift {
  readonly point: number;
  readonly recordId: string;
}

const jigsaw = () => JigsawController.instance;
const runId = () => jigsaw().activity?.id ?? 0;
const giftRow = (point: number) =>
  JigsawModel.modelsArray.find((row) => row.point === point && row.send);

export const canExchange = (): boolean => PlatformManager.instance.platform.enableJigsawExchange();

export const canGive = (point: number): boolean =>
  canExchange() && giftRow(point) !== undefined && jigsaw().isSpare(point);

/** Tells the player what goes wrong, and returns whether the piece was given. */
export async function giveAndShare(point: number): Promise<boolean> {
  if (!canGive(point)) return false;
  // A gift whose reply was lost is still being asked for, and may have taken this very piece.
  if (PlayerManager.requesting) {
    tip('UI_internet_check');
    return false;
  }
  const settle = () => {
    jigsaw().pieceBeingGiven = null;
  };
  countAct();
  jigsaw().pieceBeingGiven = point;
  const reply = await FunctionsUtils.requestServerReward<pbMsg.NsGiveJigsaw>(
    pbMsg.NcGiveJigsaw.create({ activityId: runId(), jigsawId: point }),
    EnMid.MID_NC_GIVE_JIGSAW,
    GetType.Jigsaw,
    (code) => {
      if (code !== undefined) settle();
      const isOver = code === EnCode.CODE_ACTIVITY_END;
      tip(isOver ? 'activity_offline' : code ? 'jigsaw_give_refused' : 'jigsaw_give_unheard');
    },
    settle,
  );
  if (!reply) return false;
  settle();
  shareJigsaw({ point, recordId: reply.recordId });
  // Who sends it to nobody must not take it for lost.
  tip('jigsaw_given');
  return true;
}

/** Also sends the link of a gift again that nobody has taken yet. */
export function shareJigsaw({ point, recordId }: PieceGift): void {
  const title = i18nManager.getLabel(giftRow(point)?.shareSentence ?? '', [point]);
  const link = { activity: JIGSAW_GIFT, recordId, details: { point: String(point) } };
  shareGift(link, title, ShareType.JIGSAW);
}

/** The gift that a link offers this player, if any. Tells the player what stands in the way. */
export async function findGift(query: LaunchQuery): Promise<PieceGift | null> {
  const { userData } = PlayerManager.instance;
  const link = findGiftLink(query, JIGSAW_GIFT);
  const point = Number(query.point);
  if (!link || !giftRow(point) || userData.level < LINK_LEVEL) return null;
  // Its run can have begun while the phone slept.
  await until(() => ActivityManager.instance.isUpToDate);
  const { recordId } = link;
  const [, run = ''] = RECORD_ID.exec(recordId) ?? [];
  const refuse = (why: string): null => {
    tip(why);
    if (why !== 'UI_JIGSAW_GOTO_UPLEVEL') forgetGiftLink(recordId);
    return null;
  };
  if (!ActivityManager.instance.getActivityById(run)?.isOpenCanPlay()) {
    return refuse('activity_offline');
  }
  const { reply, code } = await fetchGift(recordId);
  if (code === EnCode.CODE_ACTIVITY_END) return refuse('activity_offline');
  if (isOwnGift(reply)) {
    forgetGiftLink(recordId);
    return null;
  }
  if (reply?.status) return refuse('UI_JIGSAW_SLOW_BIG');
  if (!jigsaw().levelCanPlay) return refuse('UI_JIGSAW_GOTO_UPLEVEL');
  return jigsaw().isActivityValid() ? { point, recordId } : refuse('activity_offline');
}

const fetchGift = (recordId: string) =>
  ask(
    pbMsg.NcSearchReceiveJigsaw.create({ activityId: runId(), recordId }),
    pbMsg.NsSearchReceiveJigsaw,
  );

/** The player gave the piece, or has taken it. */
const isOwnGift = (gift: pbMsg.NsSearchReceiveJigsaw | null): boolean =>
  gift?.uid === PlayerManager.instance.userData.userId;

/**
 * Returns the piece that the server gave, whatever the link said; or whether to try again. `onLate` gets
 * one that comes after all.
 */
export async function receiveJigsaw(
  recordId: string,
  onLate?: (point: number) => void,
): Promise<number | 'gone' | 'unreached'> {
  let refusal = 0;
  const reply = await FunctionsUtils.requestServerReward<pbMsg.NsReceiveJigsaw>(
    pbMsg.NcReceiveJigsaw.create({ activityId: runId(), recordId }),
    EnMid.MID_NC_RECEIVE_JIGSAW,
    GetType.Jigsaw,
    (code = 0) => {
      refusal = code;
    },
    ({ jigsawId }) => {
      forgetGiftLink(recordId);
      onLate?.(jigsawId);
    },
  );
  // The reply to an earlier request may have been lost, and its piece came with a save.
  const wasTakenHere =
    refusal === EnCode.CODE_GOT_REWARD && isOwnGift((await fetchGift(recordId)).reply);
  const reason = wasTakenHere ? 'jigsaw_gift_had' : refusalTips[refusal];
  if (reply || reason) forgetGiftLink(recordId);
  if (reply) return reply.jigsawId;
  tip(reason ?? 'UI_wlyc');
  return reason ? 'gone' : 'unreached';
}

const refusalTips: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_GOT_REWARD]: 'UI_JIGSAW_SLOW_BIG',
  [EnCode.CODE_INVALID_PARAM]: 'jigsaw_gift_unknown',
  [EnCode.CODE_INVALID_REWARD]: 'jigsaw_gift_own',
  [EnCode.CODE_ACTIVITY_END]: 'activity_offline',
};
