import { expect, test } from 'vitest';
import { PuzzleModel } from '../../src/config/models';
import { bundles, clock } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { GameRun } from './start-game';

/** Nodes that a player taps as soon as they are on the screen, the topmost first. */
const waysOn = [
  'chapter_story_view/content/go_btn',
  'chapter_story_view/content/caption',
  'party/content/buttons/go_btn',
  'choice_item_1/target',
  'choice_item_2/target',
];

test('a player can get through all rooms, stories and puzzles to the ending', async () => {
  const run = await GameRun.start();
  const page = run.controller(RoomViewController);
  const { mainRoom, sceneData } = RoomInfoProvider;
  const stories = new Set<string>();
  const celebrated = new Set<string>();

  /** Taps through everything that leads to the next room. On the map, taps every button. */
  async function tapThrough(): Promise<void> {
    let frame = 0;
    let isOver = false;
    let curtain = 0;
    const tapOn = () => {
      const { y = 0 } = run.find('curtain') ?? {};
      const isRising = y > curtain && curtain > 0;
      const left = run.find('chapter_map_view') ?? run.find('party');
      if (isRising) expect(left?.name).toBeUndefined();
      curtain = y;
      if (run.find('chapter_story_view') && mainRoom.isRoomObjectAllBuilt)
        stories.add(mainRoom.roomId);
      if (run.find('party')) celebrated.add(mainRoom.roomId);
      expect(run.find('complete_room_view')?.name).toBeUndefined();
      if (++frame % 20 > 0) return;
      // Skips the second story.
      const paths = mainRoom.roomId === '1060006' ? ['skip_btn', ...waysOn.slice(2)] : waysOn;
      const open = [...paths, 'watch_btn'].flatMap((path) => run.find(path) ?? []);
      for (const { worldPosition } of open) if (worldPosition.x > 0) run.finger.tap(worldPosition);
      isOver = !page.isInRoomBuildProgress;
    };
    // Waits in steps of five seconds, because `runUntil` would time out on a busy machine if it had
    // to wait for everything at once.
    while (!isOver) {
      const pause = clock.time + 5;
      await run.runUntil(() => {
        tapOn();
        return isOver || clock.time > pause;
      });
    }
  }

  for (let isLast = false; !isLast; ) {
    isLast = !mainRoom.nextRoom;
    const objects = mainRoom.upgradeLines.flat();
    // Gives no experience for the objects, so that no window of a new level interrupts the test.
    for (const { id } of objects) sceneData.buildObject(id);
    PlayerManager.instance.userResData.setResourceByType(ResourceType.Star, 100);
    await run.runUntil(() => run.find('build_btn'));
    run.screen.wait(1);
    run.finger.tap('build_btn');
    await tapThrough();
    const puzzles = PuzzleModel.modelsArray.filter(({ room }) => room === mainRoom.roomId);
    expect([page.view?.getRoom()?.roomId, sceneData.puzzleId]).toEqual([
      mainRoom.roomId,
      puzzles.length,
    ]);
  }

  expect([celebrated.size, mainRoom.roomAllBuilt]).toEqual([9, true]);
  expect([...stories]).toEqual(['1060003', '1060006', '1060009']);
  expect(run.logged).toEqual([]);

  // The game must have released the textures of all finished rooms except the last, and those of
  // their photos and the stories.
  const released = clock.time + 30;
  await run.runUntil(() => clock.time > released);
  const held = bundles.loaded.map(({ name }) => name);
  expect(held.filter((name) => /room106000[1-8]|chapter|roadmap/.test(name))).toEqual([]);

  // The player can use the screen again, and can watch the last room from the map.
  run.screen.wait(1);
  run.finger.tap('tour_btn');
  await run.runUntil(() => run.find('watch_btn'));
  run.screen.wait(1);
  run.finger.tap('watch_btn');
  await run.runUntil(() => run.find('complete_room_view') && !run.find('curtain'));
  expect(run.logged).toEqual([]);
  await run.close();
});
