/*
 * Sends batches of 10,000 simulated joins through `senderNetwork` into one shared `GuestQuota`.
 * The time stays 0, so counts carry over between batches and their order matters.
 */
import type { IncomingMessage } from 'node:http';
import { expect, onTestFinished, test, vi } from 'vitest';
import { senderNetwork } from '../sender-address';
import { GuestQuota } from './guest-quota';

/** Returns how many of 10,000 new players can join if a proxy reports these addresses for them. */
function joinFrom(quota: GuestQuota, addressOf: (index: number) => string): number {
  const addresses = Array.from({ length: 10_000 }, (_, index) => addressOf(index));
  return addresses.filter((address) => {
    const request = { headers: { 'x-forwarded-for': address } } as unknown as IncomingMessage;
    return quota.tryAdmitNewPlayer(senderNetwork(request, true), 0);
  }).length;
}

test('new players are counted for each home and each site, no matter how many networks these use', () => {
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  const quota = new GuestQuota(300);
  const hex = (number: number, most: number) => (number % most).toString(16);
  expect(joinFrom(quota, () => '203.0.113.7')).toBe(300);
  // These 256 networks differ only in the last two digits of the fourth group, and share one
  // limit.
  expect(joinFrom(quota, (index) => `2001:db8:1:ab${hex(index, 256).padStart(2, '0')}::1`)).toBe(
    300,
  );
  expect(joinFrom(quota, () => '2001:db8:1:ac00::1')).toBe(300);
  // The site may admit 300 * 10 = 3000, and the two homes above used 600. No home here reaches
  // 300, as each gets at most 256 joins.
  expect(joinFrom(quota, (index) => `2001:db8:1:${hex(index, 65536)}::${index}`)).toBe(2400);
  expect(joinFrom(quota, () => '2001:db8:2::1')).toBe(300);
});
