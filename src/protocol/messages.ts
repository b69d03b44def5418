import { pbMsg } from './generated/pb-msg';
import type { MessageClass } from './messages/message-class';

export { pbMsg } from './generated/pb-msg';
export type { MessageClass, Plain } from './messages/message-class';
export {
  carryUnknown,
  forgetUnknown,
  hasUnknown,
  keepUnknown,
  unknownIn,
} from './messages/unknown-fields';

/** The message class of a name such as 'UserPlayerData'; none when no message is called so. */
export function messageClassOf(name: string): MessageClass | undefined {
  const part: unknown = Object.hasOwn(pbMsg, name) && pbMsg[name as keyof typeof pbMsg];
  return typeof part === 'function' ? (part as MessageClass) : undefined;
}
