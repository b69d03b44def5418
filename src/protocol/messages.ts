/*
 * Exports the message classes together with the helpers for unknown fields, and looks up a class
 * by name.
 */
import { pbMsg } from './generated/pb-msg';
import type { MessageClass } from './messages/message-class';

export { pbMsg } from './generated/pb-msg';
export type { MessageClass, Plain } from './messages/message-class';
export {
  carryOverUnknownFields,
  copyUnknownFields,
  deleteUnknownFields,
  getUnknownFields,
  hasUnknownFields,
} from './messages/unknown-fields';

export function messageClassOf(name: string): MessageClass | undefined {
  // `Object.hasOwn` keeps out inherited names such as `toString`, which would pass as functions.
  const part: unknown = Object.hasOwn(pbMsg, name) && pbMsg[name as keyof typeof pbMsg];
  return typeof part === 'function' ? (part as MessageClass) : undefined;
}
