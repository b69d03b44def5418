import { connectPlayer } from '../board/model/connect-player';
import { loadItemSprite } from '../board/model/item-sprites';
import { MergeLineViewController } from '../board/view/screens/chain/merge-line-view-controller';
import { retireChains } from '../board/view/screens/retire-chains';
import { gameConfigAsset } from '../config/client-config-manager';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { uiRoot } from '../core/ports';
import { playerPorts } from '../player/ports';
import { networkPort } from '../protocol/ports';
import { MigrateViewController } from '../rooms/migrate/migrate-view-controller';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { RoomResourceLoader } from '../rooms/model/room-resource-loader';
import { RoomPuzzleViewController } from '../rooms/puzzle/room-puzzle-view-controller';
import { roomPuzzles } from '../rooms/puzzle/room-puzzles';
import { RoomViewController } from '../rooms/room-view-controller';
import { taskPorts } from '../tasks/ports';
import { CommonViewController, LoadingManager } from '../ui';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import type { Game } from './game';
import { features } from './ports';

const TABLES = 'gameassets/config/game_config';

/** Connects the ports of lower floors with those that can answer them. */
export function connectPorts(game: Game): void {
  gameConfigAsset.read = async () => {
    const bytes = await AssetsManager.instance.loadBytesAsync(TABLES);
    AssetsManager.instance.releaseAsset(TABLES, 'bytes');
    return bytes;
  };

  // The dialogs of the login need these, and the server may have something to say, before the rest
  // of the game is there.
  const { instance: entry } = Entry;
  for (const name of ['LoadingManager', 'TipsManager']) entry?.createManager(name);
  const dialog = entry?.createController('CommonViewController');
  if (dialog) uiRoot.adoptController(dialog);
  networkPort.showTip = ({ text, button, onPress }) => {
    Entry.getController(CommonViewController)?.showTip(text, onPress, onPress, button);
    return true;
  };

  playerPorts.afterRookieGuideEnd = () => game.afterRookieGuideEnd();
  playerPorts.showWaiting = () => {
    const handle = LoadingManager.instance.showLoading();
    return () => LoadingManager.instance.hideLoading(handle);
  };

  connectPlayer();
  taskPorts.explainItem = (id) => Entry.getController(MergeLineViewController)?.showView(id);
  taskPorts.recycleItems = ({ id }) => retireChains(id);

  const tabs = (): TabBarManager => Entry.getManager(TabBarManager) as TabBarManager;
  const migration = () => Entry.getController(MigrateViewController) as MigrateViewController;
  Object.assign(features, {
    chooseModule: () => tabs().chooseModule(),
    calculateCostBuildCoins: () => migration().calculateCostBuildCoins(),
    migrateRooms: () => migration().migrate(),
    enableRoomPuzzle: (isEnabled) => {
      roomPuzzles.isEnabled = isEnabled;
    },
    hasUnfinishedPuzzle: () => tabs().isInMainModule && roomPuzzles.hasUnfinishedPuzzle,
    loadPuzzleRoom: async () => Entry.getController(RoomViewController)?.loadAllRoomResources(),
    preloadRoom: async () => {
      const { roomId } = RoomInfoProvider.currentRoom ?? {};
      if (roomId) await RoomResourceLoader.roomLoaderWithId(roomId).loadRoomBasePrefab();
    },
    startPuzzleTour: async () =>
      void (await Entry.getController(RoomPuzzleViewController)?.startPuzzleTour()),
    isInMainModule: () => tabs().isInMainModule,
    loadItemSprite: async (item) => void (await loadItemSprite(item)),
    tryGotoNextRoom: async () =>
      void (await Entry.getController(RoomViewController)?.tryGotoNextRoom()),
    warmUp: () => tabs().warmUp(),
  } satisfies Partial<typeof features>);
}
