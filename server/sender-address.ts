import type { IncomingMessage } from 'node:http';
import { isIPv6, type Socket } from 'node:net';

/** Returns the sender's network address. The server's limits apply to each such address. */
export function senderNetwork(request: IncomingMessage, behindProxy: boolean): string {
  // The proxy adds the address that it saw at the end. The addresses before it were sent by the
  // client, which can make them up.
  const forwarded = behindProxy ? String(request.headers['x-forwarded-for'] ?? '') : '';
  const address = forwarded.split(',').at(-1)?.trim();
  return address ? networkOf(address) : peerNetwork(request.socket);
}

export const peerNetwork = ({ remoteAddress = '' }: Socket): string => networkOf(remoteAddress);

/**
 * Returns the first seven bytes of an IPv6 address, because a home can use all addresses that begin
 * with them. An IPv4 address is returned unchanged.
 */
function networkOf(address: string): string {
  if (address.includes('.') || !isIPv6(address)) return address;
  const [front = [], back = []] = address.split('::').map((half) => (half ? half.split(':') : []));
  const zeros = Array<string>(8 - front.length - back.length).fill('0');
  const [a, b, c, d] = [...front, ...zeros, ...back].map((part) => Number.parseInt(part, 16));
  return [a, b, c, (d ?? 0) >> 8].map((part) => part?.toString(16)).join(':');
}

/**
 * Returns the first six bytes of an IPv6 network, or null for IPv4. Networks that share these bytes
 * often belong to one company, and sometimes to one home.
 */
export const ipv6SitePrefix = (network: string): string | null =>
  network.includes(':') && !network.includes('.')
    ? network.slice(0, network.lastIndexOf(':'))
    : null;
