import { expect, test } from 'vitest';
import { trailWithDevice, trailWithDeviceVersions } from './record-trail';
import { compareCopies, type Verdict } from './record-verdict';

type Own = [saved: number, trail: string, sent?: number];
/** `version` is only given if the server changed the record after the last save. */
type Server = [saved: number, trail: string, version?: number];

test.each<[string, Own, Server, Verdict]>([
  ['a new device', [0, ''], [60, 'phone'], 'behind'],
  ['played elsewhere since', [51, 'phone'], [60, 'tablet phone:51'], 'behind'],
  ['only opened here, then played elsewhere', [51, 'tablet'], [60, 'tablet'], 'behind'],
  ['a day offline', [900, 'phone'], [40, 'phone'], 'ahead'],
  ['a day offline, and another device opened', [51, 'phone'], [2, 'tablet phone:1'], 'ahead'],
  ['played on both, more here', [70, 'phone'], [60, 'tablet phone:40'], 'ahead'],
  ['played on both, more there', [51, 'phone'], [60, 'tablet phone:40'], 'parted'],

  ['left open here, played a little there', [54, 'phone:50'], [52, 'tablet phone:50'], 'behind'],
  ['played a little here, left open there', [52, 'phone'], [55, 'phone:50'], 'ahead'],

  ['played on after a change of the server', [11, 'phone'], [60, 'tablet phone:10'], 'parted'],
  ['the server restored', [100, 'phone'], [60, 'phone'], 'ahead'],
  ['restored to before the change', [100, 'phone tablet:60'], [60, 'tablet phone:30'], 'ahead'],
  ['restored, then played elsewhere', [100, 'phone'], [120, 'tablet phone:60'], 'parted'],
  ['the player unknown to the restored server', [100, 'phone'], [0, ''], 'ahead'],

  ['killed before the reply', [10, 'phone', 10], [10, 'phone', 11], 'behind'],
  ['played on without the reply', [15, 'phone', 10], [10, 'phone', 11], 'lost reply'],
  ['played on without the reply to a claim', [15, 'phone', 10], [10, 'phone:9', 11], 'lost reply'],
  ['a request that never arrived', [15, 'phone', 10], [9, 'phone'], 'ahead'],
  ['its storage full since a request', [10, 'phone', 10], [30, 'phone'], 'behind'],
  ['its storage full a save later', [11, 'phone', 10], [11, 'phone'], 'ahead'],
  ['the same request from elsewhere', [15, 'phone', 10], [10, 'tablet phone:9', 11], 'ahead'],
])(
  'compares two copies: %s',
  (_, [own, trail, sent = 0], [saved, theirs, version = saved], verdict) => {
    expect(compareCopies({ saved: own, trail, sent }, { saved, trail: theirs, version })).toBe(
      verdict,
    );
  },
);

test("the trail contains a device's last save, not what the server changed after it", () => {
  const taken = { saved: 11, trail: trailWithDeviceVersions({ saved: 10, trail: 'phone desk:5' }) };
  expect(trailWithDevice(taken, 'tablet')).toBe('tablet phone:10 desk:5');
});

test('the trail keeps only the newest entry of each device', () => {
  let trail = '';
  const days = ['phone', 'tablet', 'tablet', 'phone', 'desk'];
  for (const [day, device] of days.entries())
    trail = trailWithDevice({ saved: day, trail }, device);
  expect(trail).toBe('desk phone:4 tablet:3');
});
