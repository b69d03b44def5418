import { type MessageClass, messageClassOf, pbMsg } from './messages';

const { EnMid } = pbMsg;

/** Knows the message class for each message id, and the id of the reply to each request. */
export class NetworkConverter {
  private static ids: ReadonlyMap<object, pbMsg.EnMid> | undefined;

  static hasCmd(id: number): id is pbMsg.EnMid {
    return EnMid[id] !== undefined;
  }

  /**
   * Returns the message class for a message id, such as `NcCdKeyReward` for MID_NC_CD_KEY_REWARD.
   */
  static messageClassFrom(id: number): MessageClass | undefined {
    const [, ...words] = (EnMid[id] ?? '').split('_');
    return messageClassOf(words.map((word) => word[0] + word.slice(1).toLowerCase()).join(''));
  }

  static idOfClass(messageClass: object): pbMsg.EnMid | undefined {
    NetworkConverter.ids ??= new Map(
      Object.values(EnMid).flatMap((id) => {
        const found = typeof id === 'number' && NetworkConverter.messageClassFrom(id);
        return found ? [[found, id] as const] : [];
      }),
    );
    return NetworkConverter.ids.get(messageClass);
  }

  /**
   * Returns the id of the server's reply to a request. The reply's name is that of the request,
   * with NS in place of NC. Undefined for logins, which have no reply of such a name.
   */
  static replyIdOf(id: number): pbMsg.EnMid | undefined {
    const name = EnMid[id]?.replace('NC', 'NS');
    return EnMid[name as keyof typeof EnMid];
  }
}
