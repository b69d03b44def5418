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

/** A home with IPv6 has all addresses that share the first seven bytes with its own. */
function networkOf(address: string): string {
  if (address.includes('.') || !isIPv6(address)) return address;
  const [front = [], back = []] = address.split('::').map((half) => (half ? half.split(':') : []));
  const zeros = Array<string>(8 - front.length - back.length).fill('0');
  const [a, b, c, d] = [...front, ...zeros, ...back].map((part) => Number.parseInt(part, 16));
  return [a, b, c, (d ?? 0) >> 8].map((part) => part?.toString(16)).join(':');
}

/** A company with IPv6, and many a home, has all networks that share six bytes. Null for IPv4. */
export const siteOf = (network: string): string | null =>
  network.includes(':') && !network.includes('.')
    ? network.slice(0, network.lastIndexOf(':'))
    : null;
