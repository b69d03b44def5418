import { Entry } from '../../../src/core/entry';
import { GameModule } from '../../../src/core/game-enum';
import { Finger } from '../../../src/engine/host/node/finger';
import { stage } from '../../../src/engine/index';
import { BuildRoomViewController } from '../../../src/rooms/building/build-room-view-controller';
import { RoomConfigController } from '../../../src/rooms/model/room-config-controller';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { PassRoomViewController } from '../../../src/rooms/pass/pass-room-view-controller';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { openGame, play, settle } from '../open-game';
import type { Scene } from '../scene';

/**
 * The page of the player's room; --state: new-5, half-5, done-5 (the fifth room), list, party-3 (the
 * third room is finished), or build-0.8 (seconds after a tap on a price).
 */
export const scene: Scene = async (stand) => {
  const [state = '', seconds] = stand.state.split('-');
  await openGame(stand);
  const tabs = Entry.require(TabBarManager);
  tabs.currentGameModule = GameModule.Main;

  const { sceneData, mainRoom } = RoomInfoProvider;
  const stepsIn: Record<string, number[]> = {
    new: [],
    half: [2, 2, 1, 2, 0],
    done: [5, 5, 5, 5, 5],
  };
  if (state in stepsIn && seconds) sceneData.gotoScene(`106000${seconds}`);
  const steps = stepsIn[state] ?? [2, 2, 1, 2, 0];
  for (const [place, line] of mainRoom.lines.entries()) {
    for (const { id } of line.slice(0, steps[place] ?? 0)) sceneData.buildObject(id);
  }

  const page = Entry.require(RoomViewController);
  await page.viewManager.placeView(page);
  page.focus();
  await stand.screen.until(page.loadAllRoomResources());
  await settle(stand);
  if (state === 'list') {
    Entry.require(BuildRoomViewController).showView();
    await settle(stand);
  } else if (state === 'party') {
    const popup = Entry.getController(PassRoomViewController);
    const roomId = `106000${seconds ?? 1}`;
    const next = RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, roomId);
    await popup?.preloadPhotos(roomId);
    void popup?.playCatHappyAnimation(roomId, next?.id ?? null);
    await play(stand, 1.4);
  } else if (state === 'build') {
    const marker = [...stage.root.walk()].find(
      ({ name, activeInHierarchy }) => name === 'btn' && activeInHierarchy,
    );
    if (marker) new Finger(stand.screen).tap(marker);
    await play(stand, Number(seconds));
  }
};
