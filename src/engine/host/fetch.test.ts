/*
 * Checks how requests share the limited `keepalive` allowance, with a stubbed `fetch` that records
 * each flag and holds its reply until told.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { fetchNetwork } from './fetch';

test('messages outlive their page, but no more at once than browsers allow', async () => {
  const outlive: unknown[] = [];
  let reply = () => {};
  const replied = new Promise<void>((resolve) => {
    reply = resolve;
  });
  vi.stubGlobal('fetch', async (_url: string, { keepalive }: RequestInit) => {
    outlive.push(keepalive);
    await replied;
    return new Response('');
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const send = (length: number) =>
    fetchNetwork.request({
      url: 'http://game/',
      method: 'POST',
      form: { data: 'x'.repeat(length) },
    });

  // Each body is `data=` plus the text: 40,005 + 15,005 = 55,010 fits into 60,000, another 15,005
  // doesn't, but 1005 does.
  const sent = [40_000, 15_000, 15_000, 1000].map(send);
  expect(outlive.splice(0)).toEqual([true, true, false, true]);
  reply();
  await Promise.all(sent);
  await send(50_000);
  expect(outlive).toEqual([true]);
});
