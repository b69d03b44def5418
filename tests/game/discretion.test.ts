/*
 * Starts the game on six hosts and checks what leaves it. Where consent is required, no report may
 * go out before the player agrees, and the login token may appear neither in reports nor in log
 * lines. Both checks read the recorded platform calls and the diverted log.
 */
import { inspect } from 'node:util';
import { expect, it } from 'vitest';
import { Logger } from '../../src/core/logger';
import { PlayerManager } from '../../src/player/player-manager';
import { PlatformRun } from './platform-run';

const isReport = (name: string): boolean => /analytics|thinking|gravity|track/i.test(name);

it.each([
  ['android', 'QH', true],
  ['ios', '', true],
  ['qq', '', true],
  ['huawei', '', true],
  ['wechat', '', false],
  ['bytedance', '', false],
] as const)(
  '%s %s sends no reports before the player agrees, and never reports or logs the login token',
  async (host, channel, mustAskForConsent) => {
    const platform = await PlatformRun.prepare(host, { channel });
    const { run, standIn } = platform;
    // Collects all log lines, including those that only test builds write.
    const lines: string[] = [];
    Logger.divert((_, parts) => lines.push(inspect(parts, { depth: null })));
    const reports = () => standIn.calls.filter(({ name }) => isReport(name));

    await platform.launch();
    if (mustAskForConsent) {
      await run.runUntilShown('agree_btn');
      // Gives a delayed report two more seconds to show up.
      run.screen.wait(2);
      expect(reports()).toEqual([]);
    }
    await platform.tapThroughLogin();
    await platform.runUntilSettled(PlayerManager.flush());

    // Without any report, the search for the token below would prove little.
    expect(reports()).not.toEqual([]);
    const told = [...lines, inspect(reports(), { depth: null, maxArrayLength: null })];
    const { userToken } = PlayerManager.instance.userData.playerData;
    expect(told.filter((line) => line.includes(userToken))).toEqual([]);
  },
);
