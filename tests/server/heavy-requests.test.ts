import { expect, test } from 'vitest';
import { pbMsg } from '../../src/protocol/messages';
import { createSaveRequest, registerPlayer, sendAndGetErrorCode } from './harness';

const { EnMid } = pbMsg;

const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));

/**
 * Creates a save with one tiny area for each of these numbers. The numbers belong to areas that
 * only a later release would have.
 */
const laterAreas = (numbers: readonly number[]): pbMsg.NcUserSaveData => {
  const fields = numbers.flatMap((number) => [...Buffer.from(varint(number * 8)), 1]);
  const data = pbMsg.UserData.decode(Uint8Array.from(fields));
  return pbMsg.NcUserSaveData.create({ data, validData: [...numbers], version: 1 });
};

const varint = (value: number): number[] =>
  value < 128 ? [value] : [(value & 127) | 128, ...varint(value >> 7)];

/**
 * Each of these requests once kept the server busy for seconds: it compared two long lists entry by
 * entry, or normalized a huge text as a whole.
 */
test.each<[string, (device: Awaited<ReturnType<typeof registerPlayer>>) => Promise<unknown>]>([
  [
    'asks for 180,000 seasons and has saved 30,000',
    async (device) => {
      const matchDatas = times(30_000, () => ({}));
      await createSaveRequest(device, 1, { cardData: { matchDatas } }).sendAsync();
      const request = pbMsg.NcGetCardMatch.create({ matchId: times(180_000, () => 'x') });
      await device.POST(EnMid.MID_NC_GET_CARD_MATCH, request).sendAsync();
    },
  ],
  [
    'saves 31,000 areas of later releases',
    (device) =>
      sendAndGetErrorCode(
        device.POST(EnMid.MID_NC_USER_SAVE_DATA, laterAreas(times(31_000, (i) => 1000 + i))),
      ),
  ],
  [
    'types an exchange code of 240,000 accents',
    (device) =>
      sendAndGetErrorCode(
        device.POST(
          EnMid.MID_NC_CD_KEY_REWARD,
          pbMsg.NcCdKeyReward.create({ cdKey: '\u0301\u0327'.repeat(120_000) }),
        ),
      ),
  ],
])("a guest who %s doesn't slow the server down", async (_, ask) => {
  const device = await registerPlayer();
  const before = process.cpuUsage();
  await ask(device);
  const { user, system } = process.cpuUsage(before);
  expect((user + system) / 1e6).toBeLessThan(1.5);
});
