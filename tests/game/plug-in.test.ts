/*
 * Starts a whole game with two small features and plays it by finger to see that features stay
 * independent of each other. `faulty` throws in the merge hook that `tally` also uses, and both
 * put an entrance into the same strip. The test goes from a merge on the board to the event cards,
 * and then to a window whose class is loaded on demand. At the end it closes the run and expects
 * the shared registries to be empty again.
 */
import { expect, test, vi } from 'vitest';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardFuncHelper } from '../../src/board/model/board-func-helper';
import { BoardType } from '../../src/board/model/game-board-define';
import { boardHooks, player } from '../../src/board/model/ports';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { BaseController } from '../../src/core/base-controller';
import { defineFeature, viewModules } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import { Prefab, registered, registeredClass } from '../../src/engine';
import { SDKManager } from '../../src/platform/sdk-manager';
import { type StripViewKind, strip } from '../../src/tasks/ports';
import { StripView } from '../../src/tasks/strip/strip-view';
import { BaseView, BaseViewController } from '../../src/ui';
import { GameRun } from './start-game';

@registered('TallyController')
class TallyController extends BaseController {
  merges = 0;
}

@registered('TallyViewController')
class TallyViewController extends BaseViewController {}

/** Acts as a module that is imported late. Its class is registered only when this function runs. */
async function tallyViewModule(): Promise<object> {
  // The decorator runs when the function is called, not when the test file is imported, so the
  // test can still find no class of this name before the entrance is tapped.
  @registered('TallyView')
  class TallyView extends BaseView {
    viewPrefabDirectory = () => 'test';
  }
  return { TallyView };
}

class TallyEntrance extends StripView {
  protected override onInit(): void {
    this.node.on('touch-end', () => Entry.require(TallyViewController).showView(undefined));
  }
}

const entrance = (name: string): StripViewKind => ({
  prefab: `test/${name}`,
  load: async () => TallyEntrance,
  isValid: () => true,
});

const tally = defineFeature({
  controllers: [TallyController],
  install: (scope) => scope.add(boardHooks.merged, () => Entry.require(TallyController).merges++),
  screens: {
    controllers: [TallyViewController],
    views: { TallyView: tallyViewModule },
    install: (scope) => scope.add(strip.entrances, entrance('tally_entrance')),
  },
});

const faulty = defineFeature({
  install(scope) {
    scope.add(boardHooks.merged, () => {
      throw new Error('a faulty feature');
    });
  },
  screens: { install: (scope) => scope.add(strip.entrances, entrance('faulty_entrance')) },
});

test('two features can share hooks and load a window late, and leave nothing behind', async () => {
  // Keeps the original method before the spy replaces it. Calling it through the prototype later
  // would lead back into the mock without end.
  const { loadAssetAsync } = AssetsManager.prototype;
  vi.spyOn(AssetsManager.prototype, 'loadAssetAsync').mockImplementation(async function (
    this: AssetsManager,
    path,
    ...rest
  ) {
    if (!path.startsWith('test/')) return loadAssetAsync.call(this, path, ...rest);
    // `test/tally_entrance` becomes a prefab named `tally_entrance`, the name by which the test
    // later finds the node.
    return new Prefab({ name: path.slice('test/'.length), width: 120, height: 120 }, path);
  });
  const run = await GameRun.start(faulty, tally);
  run.finger.tap('items/board');
  // Waits for both event cards, which share one place in the row of order cards.
  await run.runUntil(() => !run.find('tab_bar') && run.find('event_pile'));
  run.screen.wait(1);

  const board = GameBoardView.findByType(BoardType.MAIN)!;
  const filled = () => board.boardData.gameBoard.boardGrids.filter(({ freeItem }) => freeItem);
  // Each filled cell is matched with the cells that hold the same item, itself included, so a list
  // longer than one is a real pair.
  const pair = () =>
    filled()
      .map(({ item }) => filled().filter((other) => other.item?.itemId === item?.itemId))
      .find(({ length }) => length > 1);
  const producer = board.toScreen(filled()[0]!.center);
  // Taps until two equal items lie on the board, at most 20 times. If none appear, `pair()` stays
  // undefined and the test fails at its next use.
  for (let taps = 0; taps < 20 && !pair(); taps++) {
    run.finger.tap(producer);
    run.screen.wait(0.6);
  }
  const [from, to] = pair()!.map(({ center }) => board.toScreen(center));
  run.finger.drag(from!, to!);
  expect(Entry.require(TallyController).merges).toBe(1);
  // Exact equality also shows that the error was logged once and that nothing else was logged.
  expect(run.logged).toEqual(['Hook "board.merged": Error: a faulty feature']);

  expect(registeredClass('TallyView')).toBeUndefined();
  run.finger.tap('event_pile');
  await run.runUntil(() => run.find('tally_entrance') && run.find('faulty_entrance'));
  run.screen.wait(1);
  run.finger.tap('tally_entrance');
  await run.runUntil(() => run.find('tally_view'));

  // Changes a static setting just before the end, so that the expectation after `close` has
  // something to check.
  BoardFuncHelper.toggleDoubleBet();
  await run.close();
  expect([boardHooks.merged.all, strip.entrances.all, viewModules]).toEqual([[], [], {}]);
  expect([player.level(), BoardController.boardDatas.size]).toEqual([1, 0]);
  expect(BoardFuncHelper.isDoubleBetEnable).toBe(false);
  expect(SDKManager.Analytics.needTrackCheckers).toEqual([]);
});
