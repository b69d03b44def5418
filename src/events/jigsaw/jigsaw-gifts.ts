import { ActivityManager } from '../../activities/activity-manager';
import { findGiftLink, forgetGiftLink, shareGift } from '../../activities/deep-links/gift-links';
import { JigsawModel } from '../../config/models';
import { countAsPlay } from '../../core/acts';
import { ShareType } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { waitUntil } from '../../core/until';
import type { LaunchQuery } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { JigsawController } from './jigsaw-controller';

/*
 * Players give spare pieces to friends by a link. The server keeps each piece until somebody takes
 * it.
 */

const { EnCode, EnMid } = pbMsg;

/** Marks a link as a gift of the jigsaw event. */
const JIGSAW_GIFT = 'jigsaw';
/** The id of a gift: sixteen characters, followed by the id of the run. */
const RECORD_ID = /^\w{16}([1-9]\d{0,15})$/;
/**
 * Below this level, links to gifts are ignored, because they would disturb the first steps in the
 * game.
 */
const LINK_LEVEL = 4;

export interface PieceGift {
  readonly pieceNumber: number;
  readonly recordId: string;
}

const jigsaw = () => JigsawController.instance;
const runId = () => jigsaw().activity?.id ?? 0;
const giftRow = (pieceNumber: number) =>
  JigsawModel.modelsArray.find((row) => row.point === pieceNumber && row.send);

export const isExchangeSupported = (): boolean =>
  PlatformManager.instance.platform.enableJigsawExchange();

export const canGive = (pieceNumber: number): boolean =>
  isExchangeSupported() && giftRow(pieceNumber) !== undefined && jigsaw().hasSpare(pieceNumber);

/**
 * Gives a piece to the server, and lets the player share its link. Returns whether the piece was
 * given. If something goes wrong, a tip says what.
 */
export async function giveAwayByLink(pieceNumber: number): Promise<boolean> {
  if (!canGive(pieceNumber)) return false;
  // Another gift's request is being repeated, because its reply was lost. That request may already
  // have given away this very piece.
  if (PlayerManager.requesting) {
    tip('UI_internet_check');
    return false;
  }
  const settle = () => {
    jigsaw().pieceBeingGiven = null;
  };
  countAsPlay();
  jigsaw().pieceBeingGiven = pieceNumber;
  const reply = await FunctionsUtils.requestServerReward<pbMsg.NsGiveJigsaw>(
    pbMsg.NcGiveJigsaw.create({ activityId: runId(), jigsawId: pieceNumber }),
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
  shareJigsaw({ pieceNumber, recordId: reply.recordId });
  // Says that the link can be sent again. Otherwise a player who has closed the share dialog would
  // believe that the piece is lost.
  tip('jigsaw_given');
  return true;
}

/**
 * Lets the player share the link of a gift. The player can share it again as long as nobody has
 * taken the gift.
 */
export function shareJigsaw({ pieceNumber, recordId }: PieceGift): void {
  const title = i18nManager.getLabel(giftRow(pieceNumber)?.shareSentence ?? '', [pieceNumber]);
  const link = { activity: JIGSAW_GIFT, recordId, details: { point: String(pieceNumber) } };
  shareGift(link, title, ShareType.JIGSAW);
}

/**
 * Returns the gift that a link offers to this player. If the gift can't be taken, returns null, and
 * a tip usually says why.
 */
export async function findGiftOrExplain(query: LaunchQuery): Promise<PieceGift | null> {
  const { userData } = PlayerManager.instance;
  const link = findGiftLink(query, JIGSAW_GIFT);
  const pieceNumber = Number(query.point);
  if (!link || !giftRow(pieceNumber) || userData.level < LINK_LEVEL) return null;
  // The gift's run may have begun while the phone was asleep, so this needs the current list of
  // events.
  await waitUntil(() => ActivityManager.instance.isUpToDate);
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
  return jigsaw().isActivityValid() ? { pieceNumber, recordId } : refuse('activity_offline');
}

const fetchGift = (recordId: string) =>
  askServer(
    pbMsg.NcSearchReceiveJigsaw.create({ activityId: runId(), recordId }),
    pbMsg.NsSearchReceiveJigsaw,
  );

/** Whether this player gave the piece, or has already taken it. */
const isOwnGift = (gift: pbMsg.NsSearchReceiveJigsaw | null): boolean =>
  gift?.uid === PlayerManager.instance.userData.userId;

/**
 * Takes a gift and returns its piece, which may differ from the piece in the link. Returns 'gone'
 * if the gift can't be taken any more, or 'unreached' if another attempt may succeed. If the piece
 * arrives only after this function has returned 'unreached', `onLate` gets it.
 */
export async function receiveJigsaw(
  recordId: string,
  onLate?: (pieceNumber: number) => void,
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
  // The reply to an earlier request may have been lost. The player then has the piece already,
  // because it arrived with a save.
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
