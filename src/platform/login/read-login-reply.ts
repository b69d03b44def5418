/*
 * Takes the reply to a login apart and puts its successful parts into the context, from which
 * later steps of the start read them by key. Notices go straight to their controller. The whole
 * reply is emitted last, when the context is already filled.
 */
import { Entry } from '../../core/entry';
import type { PipelineContext } from '../../core/pipeline';
import { type MessageClass, pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import { LoginNoticeViewController } from '../front/login-notice-view-controller';
import { loginReplied } from '../ports';
import { balanceKeys, LoginContext } from './login-keys';

/** What the rest of the start finds in the context as it came. */
const handedOn: readonly (readonly [MessageClass, string])[] = [
  [pbMsg.NsUserData, LoginContext.UserDataKey],
  [pbMsg.NsUserLogin, LoginContext.LoginKey],
  [pbMsg.NsActivityData, LoginContext.ActivityKey],
  [pbMsg.NsGameVersionConfig, LoginContext.VersionConfigKey],
  [pbMsg.NsLimitGiftData, LoginContext.LimitGiftKey],
  [pbMsg.NsWxSubscribeMessageData, LoginContext.UserSubscribeDataKey],
];

/** Gives all that came with a login to those that need it. Any part may be missing or refused. */
export function readLoginReply(response: NetworkResponse, context: PipelineContext): void {
  // A missing part and a refused one both give undefined, so one check is enough for the code
  // below.
  const take = <T extends object>(type: MessageClass<T>): T | undefined => {
    const part = response.takeResponsePart(type);
    return part?.isSuccess ? part.content : undefined;
  };

  for (const [type, key] of handedOn) {
    const content = take(type);
    if (content) context.putDataIntoEnvironment(key, content);
  }
  // The loop has already taken this part, so this relies on a part staying available after it was
  // taken.
  const record = take(pbMsg.NsUserData)?.data;
  if (record) {
    const watched = record.playerData?.watchedStory ?? false;
    context.putDataIntoEnvironment(LoginContext.UserWatchStoryKey, watched);
  }
  const settled = take(pbMsg.NsActivityRankSettleRecord)?.recordList ?? [];
  // Splits one list by activity type. A type without records gets no key at all, rather than an
  // empty list.
  for (const [type, key] of balanceKeys) {
    const records = settled.filter(({ activityType }) => activityType === type);
    if (records.length > 0) context.putDataIntoEnvironment(key, records);
  }

  const notices = take(pbMsg.NsNewNotice)?.notices;
  if (notices) Entry.getController(LoginNoticeViewController)?.setLoginNoticeDatas(notices);
  loginReplied.emit(response);
}
