import type { IncomingMessage } from 'node:http';
import { isIPv6, type Socket } from 'node:net';

/** Where a request comes from, as far as limits go by it. */
export function senderAddress(request: IncomingMessage, behindProxy: boolean): string {
  // The proxy appends the address that it saw; all before that is the sender's own word.
  const forwarded = behindProxy ? String(request.headers['x-forwarded-for'] ?? '') : '';
  const address = forwarded.split(',').at(-1)?.trim();
  return address ? networkOf(address) : peerAddress(request.socket);
}

export const peerAddress = ({ remoteAddress = '' }: Socket): string => networkOf(remoteAddress);

/** Whoever has one IPv6 address has all that share its first half. */
function networkOf(address: string): string {
  if (address.includes('.') || !isIPv6(address)) return address;
  const [front = [], back = []] = address.split('::').map((half) => (half ? half.split(':') : []));
  const zeros = Array<string>(8 - front.length - back.length).fill('0');
  return [...front, ...zeros, ...back].slice(0, 4).join(':');
}
