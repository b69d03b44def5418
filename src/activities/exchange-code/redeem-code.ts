import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { storeCardsChanged } from '../../platform/pay/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType, OrderType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { grantAndShowNewGifts, needsNewerGame } from '../mail/gifts';
import { codeReceipt } from './code-format';

const { EnCode } = pbMsg;

/**
 * Redeems the gift code that the server finds in the text, and grants its rewards. Returns the
 * server's result code.
 */
export async function redeemAndShowGifts(text: string): Promise<pbMsg.EnCode | 'offline'> {
  // The text may contain several gift codes. The server needs the latest record to know which of
  // them have already been paid.
  if (!(await withWaitingScreen(PlayerManager.flush()))) return 'offline';
  const request = pbMsg.NcCdKeyReward.create({ cdKey: text });
  const { response } = await withWaitingScreen(askServer(request));
  if (!response?.isSuccess) return response?.errorCode ?? 'offline';

  const cards = response.takeResponsePart(pbMsg.NsStoreCardData);
  if (cards?.isSuccess) storeCardsChanged.emit(cards.content);
  const part = response.takeResponsePart(pbMsg.NsCdKeyReward);
  if (!part?.isSuccess) return part?.code ?? EnCode.CODE_SYSTEM_ERROR;
  const { cdKey, rewards, tag } = part.content;
  // This version of the game doesn't know one of the rewards. The server will send all rewards of
  // the code again as a notice, because the record gets no receipt for the code.
  if (needsNewerGame({ rewards })) return EnCode.CODE_INVALID_PB_VERSION;
  const paid = grantAndShowNewGifts(
    [{ id: codeReceipt(cdKey), rewards }],
    OrderType.Notice,
    GetType.CdKey,
  );
  if (paid.length === 0) return EnCode.CODE_CD_KEY_USE_REPEAT;
  SDKManager.Analytics.trackEvent(AnalyticsSpot.CollectCdKey).parameter('CDKEY_id', tag).flush();
  return EnCode.CODE_SUCCESS;
}
