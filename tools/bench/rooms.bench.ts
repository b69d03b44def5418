import '../../src/engine/host/node/environment';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { GameRun } from '../../tests/game/start-game';
import type { Measurements } from './measure';

/** The longest way into any room of the lane, with all its furniture. */
async function enter(): Promise<number> {
  const run = await GameRun.start();
  const page = run.controller(RoomViewController);
  const { mainRoom, sceneData } = RoomInfoProvider;
  const times: number[] = [];
  while (mainRoom.nextRoom) {
    sceneData.gotoScene(mainRoom.nextRoom.id);
    for (const { id } of mainRoom.objects) sceneData.buildObject(id);
    const start = performance.now();
    await run.screen.until(page.loadAllRoomResources());
    times.push(performance.now() - start);
  }
  await run.close();
  return Math.max(...times);
}

export const measurements: Measurements = {
  'a room with all its furniture opens': async () => ({
    value: await enter(),
    unit: 'ms',
    goal: 400,
  }),
};
