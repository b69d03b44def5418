/*
 * Takes a small game through `startUp` on a Node host and checks the order of its steps. Services,
 * game callbacks and stubs pass their names to `take`, which records them in `steps` and throws if
 * the name is in `failing`. The failures are armed before the start, so a single run covers first
 * attempts and retries.
 */
import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { registered, stage } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { BaseController } from './base-controller';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import { coreFeature } from './feature';
import { Logger } from './logger';
import type { IGame } from './main-game';
import { viewFramework } from './ports';
import { startUp } from './start-up';
import { stubSlot } from './stub-port';

const steps: string[] = [];
/** Steps that fail the next time they run. */
const failing = new Set<string>();

function take(step: string): void {
  // Recorded before the throw, so that a failed attempt counts too. `delete` returns true once per
  // armed name, so the retry gets through: 'prepare' leaves 'prepare', 'retry prepare', 'prepare'.
  steps.push(step);
  if (failing.delete(step)) throw new Error(step);
}

@registered('TestLoginController')
class TestLoginController extends BaseController {
  protected override onInit(): void {
    take('login controller');
  }
}

@registered('TestPlayers')
class TestPlayers extends BaseManager {
  protected override onInit(): void {
    take('manager');
  }
  override onGameStart(): void {
    take('game start');
  }
}

@registered('TestRoomController')
class TestRoomController extends BaseController {
  protected override onGameStart(): void {
    take('room start');
  }
}

class TestGame implements IGame {
  features = [
    coreFeature,
    { screens: { controllers: [TestRoomController] } },
    { forLogin: [TestLoginController], managers: [TestPlayers] },
  ];
  /**
   * Must stay a function, because the controller can't be looked up before `createServices` has
   * run, long after this object is made.
   */
  rootViewController = () => Entry.require(TestRoomController);
  prepare = async () => take('prepare');
  onLoadRootViewStart = () => take('before the root view');
  startGameLogic = () => take('game logic');
  waitForRetryOrRestart = async (error: unknown) => take(`retry ${(error as Error).message}`);
}

it('runs the steps of the start in order, and repeats each one that failed when the player retries', async () => {
  Logger.divert(() => {});
  const screen = await openScreen({ width: 1536, height: 2048 });
  const list = createHash('md5').update('').digest('hex');
  screen.host.readPackaged = async (file, request) => {
    if (file !== 'bundle_build.txt') return { status: 200, bytes: new Uint8Array() };
    // Throws before `take`, so such a request neither adds a step nor uses up the armed failure.
    if (request?.bypassCaches) throw new Error('content');
    take('content');
    const line = `web|game||local|${list}|${list}|app|1|0|5|`;
    return { status: 200, bytes: new TextEncoder().encode(line) };
  };
  stubSlot(viewFramework, {
    showRootView: async (controller) => {
      expect(controller).toBeInstanceOf(TestRoomController);
      take('root view');
    },
  });
  // 'game start' is the only one of these that runs outside `retryUntilDone`. It gets no retry,
  // and the start has to go on without it.
  for (const step of ['content', 'prepare', 'manager', 'root view', 'game start']) {
    failing.add(step);
  }

  await screen.runUntilSettled(startUp(stage.root, new TestGame()));
  // 'login controller' appears once although 'prepare' makes its step run twice: a repeat must not
  // initialize existing services again.
  expect(steps).toEqual([
    ...['content', 'retry content', 'content'],
    'login controller',
    ...['prepare', 'retry prepare', 'prepare'],
    ...['manager', 'retry manager', 'manager'],
    'before the root view',
    ...['root view', 'retry root view', 'root view'],
    'game start',
    'room start',
    'game logic',
  ]);
  expect(Entry.getController(TestLoginController)).not.toBeNull();
  expect(Entry.getManager(TestPlayers)).not.toBeNull();
  expect(Entry.instance?.game).toBeInstanceOf(TestGame);
  expect(stage.size.height).toBe(stage.design.height);
});
