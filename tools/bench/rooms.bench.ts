import '../../src/engine/host/node/environment';
import { clock } from '../../src/engine';
import { loadedPageBytes } from '../../src/engine/draw/texture-budget';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { GameRun } from '../../tests/game/start-game';
import { type Measurements, ms } from './measure';

/** Seconds until unused bundles are unloaded, including those that only unused bundles needed. */
const RELEASE_SECONDS = 30;

/**
 * Opens all rooms one after the other, each with all its furniture, and then the first one again.
 */
async function visitAllRooms(): Promise<{ slowest: number; keptBytes: number }> {
  const run = await GameRun.start();
  const page = run.controller(RoomViewController);
  const { mainRoom, sceneData } = RoomInfoProvider;
  const first = mainRoom.roomId;

  async function open(roomId: string): Promise<number> {
    sceneData.gotoScene(roomId);
    for (const { id } of mainRoom.objects) sceneData.buildObject(id);
    const start = performance.now();
    await run.screen.runUntilSettled(page.showCurrentRoom());
    return performance.now() - start;
  }
  async function bytesAtRest(): Promise<number> {
    const end = clock.time + RELEASE_SECONDS;
    // What the game preloads in the background must have arrived before anything is compared.
    await run.runUntil(() => clock.time > end);
    return loadedPageBytes();
  }

  const before = await bytesAtRest();
  const times: number[] = [];
  while (mainRoom.nextRoom) times.push(await open(mainRoom.nextRoom.id));
  await open(first);
  const keptBytes = (await bytesAtRest()) - before;
  await run.close();
  return { slowest: Math.max(...times), keptBytes };
}

const { slowest, keptBytes } = await visitAllRooms();

export const measurements: Measurements = {
  'a room with all its furniture opens': () => ms(slowest, 400),
  'textures left over from earlier rooms': () => ({
    value: keptBytes / 1e6,
    unit: 'MB',
    goal: 0.1,
  }),
};
