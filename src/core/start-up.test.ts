import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { type Node, registered, stage } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { BaseController } from './base-controller';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import { Logger } from './logger';
import { type IGame, main } from './main-game';
import { uiRoot } from './ports';
import { startUp } from './start-up';

const steps: string[] = [];
/** Steps that fail when they are next taken. */
const failing = new Set<string>();

function take(step: string): void {
  steps.push(step);
  if (failing.delete(step)) throw new Error(step);
}

@registered('TestFrontController')
class TestFrontController extends BaseController {
  protected override onInit(): void {
    take('front controller');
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

@main('TestGame')
class TestGame implements IGame {
  frontControllerNames = () => ['TestFrontController', 'NoSuchController'];
  customManagerNames = () => ['TestPlayers', 'NoSuchManager'];
  controllerNames = () => ['TestRoomController', 'TestRoomController'];
  viewControllerNames = () => [];
  rootViewController = () => 'TestRoomController';
  simulateSafeArea = () => {};
  prepare = async () => take('prepare');
  onLoadRootViewStart = () => take('before the root view');
  startGameLogic = () => take('game logic');
  waitForRetry = async (error: unknown) => take(`retry ${(error as Error).message}`);
}

it('starts in order, and lets the player try every step again that failed', async () => {
  const warnings: string[] = [];
  Logger.divert((line, parts) => line === 'warn' && warnings.push(String(parts[0])));
  const screen = await openScreen({ width: 1536, height: 2048 });
  const list = createHash('md5').update('').digest('hex');
  screen.host.readPackaged = async (file) => {
    if (file !== 'bundle_build.txt') return new Uint8Array();
    take('content');
    return new TextEncoder().encode(`web|game||local|${list}|${list}|app|1|0|5|`);
  };
  uiRoot.showRootView = async (controller) => {
    expect(controller).toBeInstanceOf(TestRoomController);
    take('root view');
  };
  for (const step of ['content', 'prepare', 'root view', 'game start']) failing.add(step);

  await screen.until(startUp(stage.root as Node));
  expect(steps).toEqual([
    ...['content', 'retry content', 'content'],
    'front controller',
    ...['prepare', 'retry prepare', 'prepare'],
    'manager',
    'before the root view',
    ...['root view', 'retry root view', 'root view'],
    'game start',
    'room start',
    'game logic',
  ]);
  expect(warnings).toEqual(
    ['ViewManager', 'MaskManager', 'NoSuchManager'].map((name) => `Manager ${name} not found.`),
  );
  expect(Entry.getController(TestFrontController)).not.toBeNull();
  expect(Entry.getManager(TestPlayers)).not.toBeNull();
  expect(Entry.instance?.game).toBeInstanceOf(TestGame);
  expect(stage.size.height).toBe(stage.design.height);
});
