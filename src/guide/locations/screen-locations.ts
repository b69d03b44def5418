import { Entry } from '../../core/entry';
import { type Node, type Rect, ScrollView } from '../../engine';
import { BuildRoomViewController } from '../../rooms/building/build-room-view-controller';
import { RoomPuzzleViewController } from '../../rooms/puzzle/room-puzzle-view-controller';
import { TaskView } from '../../tasks/task-view';
import { type AnyViewController, BaseViewController } from '../../ui';
import { MainViewController } from '../../ui/main/main-view-controller';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import type { GuideLocation } from '../ports';

const BESIDE_ICON = { x: 40, y: 16 };

export const tabBarController = () => Entry.require(TabBarManager).currentTabViewController;

/** Returns the tab with this name, such as "Board", or with this number. */
export const tabStageNamed = (name: string): TabStage =>
  Number.isInteger(Number(name)) ? Number(name) : TabStage[name as keyof typeof TabStage];

export function requireControllerOf(viewName: string): AnyViewController {
  const controller = Entry.instance?.getControllerByName(`${viewName}Controller`);
  if (controller instanceof BaseViewController) return controller;
  throw new Error(`There is no ${viewName}Controller. Check the view's name in the guides' table.`);
}

/**
 * Returns the place of a node in an open view. If the node is hidden in the pile of events or
 * outside the visible part of a list, makes it visible first. The node's name comes in several
 * parts, because the step's text was split at each "_".
 */
export function revealAndMeasureNode(viewName: string, ...name: string[]): Rect | null {
  const { view, isViewVisible } = requireControllerOf(viewName);
  if (!isViewVisible || !view?.isValid()) return null;
  const path = name.join('_');
  for (const parent of view.node.walk()) {
    const node = parent.find(path);
    if (node) TaskView.instantiate?.spreadEventPileFor(node);
    // The strip deactivates everything that is far from its window, so check this only after
    // scrolling to the node.
    if (node?.parent?.activeInHierarchy && scrolledIntoSight(node).active) return node.worldBounds;
  }
  return null;
}

/**
 * Scrolls to the node if its list doesn't show it completely, because the player can't scroll
 * during a lesson.
 */
function scrolledIntoSight(node: Node): Node {
  for (let above = node.parent; above; above = above.parent) {
    const scroll = above.getComponent(ScrollView);
    if (!scroll) continue;
    const [seen, { x, width }] = [scroll.window.worldBounds, node.worldBounds];
    if (x < seen.x || x + width > seen.x + seen.width) scroll.scrollToNode(node);
    break;
  }
  return node;
}

function openDrawer() {
  const drawer = Entry.require(MainViewController).view?.drawer;
  return drawer?.isOpen ? drawer : undefined;
}

const themeEntry = () => openDrawer()?.shape();

export const screenLocations = {
  /** Any node of any view, such as "Node_StoreView_close_btn". */
  NodeLocation: revealAndMeasureNode,
  /** One tab of the tab bar. */
  TabBarLocation(stage) {
    const { view } = tabBarController() ?? {};
    const isShown = view?.isValid() && view.tabBar.node.activeInHierarchy;
    const tab = isShown && view?.getTabBarItemWorldRect(tabStageNamed(stage));
    return tab ? { ...tab, delta: BESIDE_ICON } : null;
  },
  StatusBarEntryLocation: (index) =>
    Entry.require(StatusBarViewController).guideEntryRect(Number(index)),
  DrawerBtnLocation: themeEntry,
  ThemeLocation: themeEntry,
  /** A switch in the open drawer, such as "SettingSwitch_music". */
  SettingSwitchLocation: (name) => openDrawer() && revealAndMeasureNode('MainView', name),
  HideAtlasViewLocation: () => revealAndMeasureNode('AtlasView', 'close_btn'),

  MainBuildButtonLocation: () => revealAndMeasureNode('MainView', 'build_btn'),
  BuildRoomObjectLocation: () => Entry.require(BuildRoomViewController).buildButtonShape(),
  RoomPuzzleLocation: (choice) =>
    Entry.require(RoomPuzzleViewController).guideEntryRect(Number(choice)),
} satisfies Record<string, GuideLocation>;
