import { loadItemSprite } from '../../../src/board/model/item-sprites';
import { Entry } from '../../../src/core/entry';
import { GameModule } from '../../../src/core/game-enum';
import { Finger } from '../../../src/engine/host/node/finger';
import { stage } from '../../../src/engine/index';
import { ResourceType } from '../../../src/player/resource-type';
import { BuildRoomViewController } from '../../../src/rooms/building/build-room-view-controller';
import { PassRoomViewController } from '../../../src/rooms/finished/pass-room-view-controller';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { StatusBarViewController } from '../../../src/ui/status/status-bar-view-controller';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { openGameWithStatusBar, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

/**
 * The page of the player's room. `--state` is one of these, with the number of the room:
 *
 * - new-4, half-4, done-4: none, some or all objects are built
 * - list-4: the list of objects to build
 * - party-3: the room has just been finished
 * - shared-3: the player has also received energy for sharing it
 * - late-1: the files of the room don't arrive
 * - build-1-0.8: 0.8 seconds after a tap on a price
 */
export const scene: Scene = async (context) => {
  const [state = '', number = '1', seconds] = context.state.split('-');
  await openGameWithStatusBar(context);
  Entry.require(TabBarManager).currentGameModule = GameModule.Main;

  const { sceneData, mainRoom } = RoomInfoProvider;
  sceneData.gotoScene(`106000${number}`);
  const steps = state === 'new' ? [] : [2, 2, 1, 2, 0];
  for (const [index, line] of mainRoom.upgradeLines.entries()) {
    const built = ['party', 'shared', 'done'].includes(state)
      ? line
      : line.slice(0, steps[index] ?? 0);
    for (const { id } of built) sceneData.buildObject(id);
  }

  const page = Entry.require(RoomViewController);
  await page.viewManager.placeView(page);
  page.focus();
  await context.screen.runUntilSettled(page.showCurrentRoom());
  await waitForWindow(context);
  if (state === 'late') {
    page.destroyRoom();
    page.view?.showPlaceholderRoom();
    await waitForWindow(context);
  } else if (state === 'list') {
    await loadItemSprite(mainRoom.model?.unlockreward[0] ?? '');
    Entry.require(BuildRoomViewController).showView();
    await waitForWindow(context);
  } else if (state === 'party' || state === 'shared') {
    const popup = Entry.require(PassRoomViewController);
    await popup.preloadWindowAndPhotos(mainRoom.roomId);
    void popup.playCatHappyAnimation(mainRoom.roomId, mainRoom.nextRoom?.id ?? null);
    await playSeconds(context, 1.4);
    if (state === 'party') return;
    const status = Entry.require(StatusBarViewController);
    await status.viewManager.placeView(status);
    status.hideStateUI();
    status.showResAnimationOnTop({ resourceType: ResourceType.Power, addValue: 5 });
    await playSeconds(context, 0.3);
  } else if (state === 'build') {
    const marker = [...stage.root.walk()].find(
      ({ name, activeInHierarchy }) => name === 'btn' && activeInHierarchy,
    );
    if (marker) new Finger(context.screen).tap(marker);
    await playSeconds(context, Number(seconds));
  }
};

scene.shots = ['new-4', 'list-4', 'party-3', 'done-9', 'late-1'];
