import { expect, test, vi } from 'vitest';
import { AudioPath } from '../../src/core/audio-path';
import { uiSound } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomPuzzleViewController } from '../../src/rooms/puzzle/room-puzzle-view-controller';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { GameRun } from './start-game';

test('after the first room, the kitchen begins with its puzzles, and they appear only once', async () => {
  const run = await GameRun.start();
  const stars = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Star);
  const saved = () => {
    const { puzzleId, puzzleStep } = RoomInfoProvider.sceneData;
    return [puzzleId, puzzleStep, stars()];
  };
  const asks = () => run.find('choice_content') && !run.find('top_mask');
  const opensLevelWindow = () => {
    const { x, y } = run.find('level_layer')!.worldPosition;
    const open = vi.spyOn(run.controller(StatusBarViewController), 'openLevel');
    open.mockReset().mockReturnValue();
    run.finger.tap({ x, y });
    return open.mock.calls.length > 0;
  };
  // Finishes the room as if the app had ended just after the last object was built.
  const { sceneData, mainRoom } = RoomInfoProvider;
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Star, 200);
  PlayerManager.forceSync();

  await run.open();
  await run.runUntil(() => run.find('go_btn'));
  run.screen.wait(0.5);
  run.finger.tap('go_btn');
  // The room gives 40 stars for its puzzles. The status bar shows them, but its buttons do nothing
  // until the puzzles are solved.
  await run.runUntil(() => stars() === 240);
  run.screen.wait(0.5);
  expect(opensLevelWindow()).toBe(false);
  await run.runUntil(asks);
  expect(mainRoom.roomId).toBe('1060002');
  run.screen.wait(0.5);
  expect([run.find('tab_bar'), stars()]).toEqual([null, 240]);
  // Chooses the cactus, which is wrong. A tap with a second finger must change nothing.
  run.finger.tap('choice_item_2/target').tap('choice_item_1/target');
  expect(saved()).toEqual([1, 1, 230]);

  // The app ends here. The room gives no more stars. The wrong choice still counts as tried, so it
  // costs nothing now.
  await run.open();
  const sound = vi.spyOn(uiSound, 'play');
  await run.runUntil(asks);
  run.screen.wait(0.5);
  expect(run.find('drawer_btn')?.worldBounds.x).toBeGreaterThan(750);
  run.finger.tap('choice_item_2/target');
  expect(saved()).toEqual([1, 1, 230]);
  run.finger.tap('choice_item_1/target');
  expect(saved()).toEqual([1, 2, 220]);

  // The light for the next puzzle must appear at the right place, even though the room was zoomed
  // in just before.
  await run.runUntil(() => run.find('puzzle_happen_tip'));
  run.screen.wait(1);
  const [light, cat] = ['puzzle_happen_tip', 'puzzle_cat'].map((name) => run.find(name));
  expect(light?.worldPosition.x).toBeCloseTo(cat?.worldPosition.x ?? -1);
  await run.runUntil(asks);
  run.screen.wait(0.5);
  // A guide points at this choice and makes it for the player.
  const puzzles = run.controller(RoomPuzzleViewController);
  const { x = 0, width = 0 } = puzzles.guideEntryRect(2) ?? {};
  expect(x + width / 2).toBeCloseTo(run.find('choice_item_2/target')?.worldPosition.x ?? -1);
  void puzzles.makeGuidedChoice(2);
  expect(saved()).toEqual([2, 2, 210]);
  await run.runUntil(() => run.find('items/board') && !run.find('room_puzzle_view'));
  // The cat makes a sound after each right choice.
  const cries = sound.mock.calls.filter(([name]) => name === AudioPath.CAT_PLAY);
  expect(cries).toHaveLength(2);
  run.screen.wait(0.5);
  expect(opensLevelWindow()).toBe(true);
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('board_view') && !run.find('tab_bar'));

  await run.open();
  await run.runUntil(() => run.find('items/board'));
  expect([stars(), run.find('room_puzzle_view')]).toEqual([210, null]);
  // The cat that the player has helped lives in the room from now on.
  await run.runUntil(() => run.find('puzzle_cat'));
  await run.close();
});
