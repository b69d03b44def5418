import { pbMsg } from './messages';

/**
 * Fields whose texts may appear in the log. With other texts, a reader of the log might log in as
 * the player, or take what belongs to them. So a new field is only shown after it has been added
 * here.
 */
const shownTexts: ReadonlySet<string> = new Set([
  'activityName',
  'activityParam',
  'appId',
  'appid',
  'boxId',
  'cardId',
  'channel',
  'channelId',
  'clientHotVersion',
  'diversionAppId',
  'discount',
  'emailId',
  'engineVersion',
  'errMsg',
  'id',
  'inviteId',
  'inviteUid',
  'itemId',
  'matchId',
  'matchIdList',
  'msgId',
  'nickName',
  'noticeId',
  'occupyUser',
  'offerId',
  'orderId',
  'orderIds',
  'os',
  'pid',
  'pkg',
  'priceType',
  'productId',
  'productIds',
  'propsId',
  'sRecordId',
  'tag',
  'title',
  'uid',
  'userId',
  'vName',
]);

const LONGEST_LIST = 20;

/** Returns a message as the log shows it: without secrets, and with long parts summarised. */
export function redactForLog(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (value instanceof Uint8Array) return `${value.length} bytes`;
  if (Array.isArray(value)) {
    return value.length > LONGEST_LIST ? `${value.length} entries` : value.map(redactForLog);
  }
  if (value instanceof pbMsg.UserData) return Object.keys(value).join(', ');
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name, part]) => shownTexts.has(name) || !holdsText(part))
      .map(([name, part]) => [name, redactForLog(part)]),
  );
}

const holdsText = (part: unknown): boolean =>
  typeof (Array.isArray(part) ? part[0] : part) === 'string';
