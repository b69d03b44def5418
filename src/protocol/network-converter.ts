import { type MessageClass, messageClassOf, pbMsg } from './messages';

const { EnMid } = pbMsg;

/** What travels under an id, and which id replies to which. */
export class NetworkConverter {
  private static ids: ReadonlyMap<object, pbMsg.EnMid> | undefined;

  static hasCmd(id: number): id is pbMsg.EnMid {
    return EnMid[id] !== undefined;
  }

  /** MID_NC_CD_KEY_REWARD is `NcCdKeyReward`. */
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

  /** The id under which the server replies: the same name with NS for NC. Logins have none. */
  static replyIdOf(id: number): pbMsg.EnMid | undefined {
    const name = EnMid[id]?.replace('NC', 'NS');
    return EnMid[name as keyof typeof EnMid];
  }
}
