/*
 * Shows the main screen over a room with all its entrance buttons visible. The scene opens the
 * room and the main window, and then `showAllEntrances` replaces the ports that the buttons ask
 * for their rules, so that no real feature has to be ready. It also opens a test activity for each
 * button type, and an event makes the screen take over the new state. Last, one column can be
 * unfolded with a tap.
 */
import { ButtonConfig, centerButtonTypes } from '../../../src/activities/entrances/button-config';
import {
  activityButtons,
  centerButtons,
  featureButtons,
  vipAndAdCards,
} from '../../../src/activities/entrances/ports';
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { Entry } from '../../../src/core/entry';
import { EventManager } from '../../../src/core/event-manager';
import { EventName } from '../../../src/core/event-name';
import { GameModule } from '../../../src/core/game-enum';
import { overrideSlot } from '../../../src/core/port';
import { timers } from '../../../src/engine';
import { Finger } from '../../../src/engine/host/node/finger';
import type { Screen } from '../../../src/engine/host/node/open-screen';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { MainViewController } from '../../../src/ui/main/main-view-controller';
import { redDots } from '../../../src/ui/red-dot-manager';
import { RedDotType } from '../../../src/ui/red-dot-type';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import {
  allowPurchases,
  openGameWithStatusBar,
  openWindow,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';

const HOUR = 3600;
/** Live events that are open for days, open for hours, about to open, and over. */
const runs = [{}, { closesIn: 5.4 * HOUR }, {}, { opensIn: 3 * HOUR }, {}, { closesIn: -HOUR }];

/** Shows every button of the main screen at once, with stand-ins for the features behind them. */
async function showAllEntrances({ screen }: { screen: Screen }): Promise<void> {
  // Makes the rules for one button. The remainders of the ID spread the variants over the buttons:
  // ID 7 gets a red dot (7 % 4 = 3), ID 9 asks for level 99 (9 % 5 = 4), and ID 19 gets both.
  const rules = (id: number) => ({
    canShow: () => true,
    onClickHandle() {},
    ...(id % 4 === 3 && { redDotType: RedDotType.Invite }),
    ...(id % 5 === 4 && { playLevel: () => 99 }),
  });
  // A set, so that a type which is both in the center and in a column is opened only once.
  const types = new Set<number>(centerButtonTypes);
  for (const row of [...ButtonConfig.MainLeftA, ...ButtonConfig.MainRight]) {
    if ('activityType' in row) {
      types.add(row.activityType);
      // The port is keyed by `clientActivityType`, while the test activity is opened by
      // `activityType`. The two must not be mixed up.
      overrideSlot(activityButtons, { [row.clientActivityType]: rules(row.clientActivityType) });
    } else {
      // The feature may have defined how its button looks, and this has to stay.
      const type = row.clientButtonType;
      // `rules` is spread last, so its `canShow` and click handler win over those of the feature.
      overrideSlot(featureButtons, { [type]: { ...featureButtons[type], ...rules(type) } });
    }
  }
  overrideSlot(centerButtons, { [centerButtonTypes[0]]: rules(0) });
  // Turns on the red dot for the buttons that `rules` gave the type `Invite`.
  overrideSlot(redDots, { [RedDotType.Invite]: () => true });
  overrideSlot(vipAndAdCards, {
    cards: {
      canSkipAd: () => false,
      vipSecondsLeft: () => 300 * HOUR,
      openSkipAd() {},
      openVip() {},
    },
  });
  allowPurchases();
  // The schedules repeat after six types: the second type closes in 5.4 × 3600 = 19,440 seconds,
  // and the eighth does so again.
  setTestActivities(...[...types].map((type, index) => ({ type, ...runs[index % runs.length] })));
  // Sent after the ports and activities are set, so that listeners read the new values.
  EventManager.dispatch(EventName.UP_LEVEL);
  await screen.runUntilSettled(timers.sleep(1));
}

/**
 * The room with all entrances. `--state` is left or right, to unfold that column, or the number of
 * a room.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  Entry.require(TabBarManager).currentGameModule = GameModule.Main;
  // "7" gives room 1060007. An empty state, "left" and "right" are not usable numbers and give
  // room 1060002.
  RoomInfoProvider.sceneData.gotoScene(`106000${Number(context.state) || 2}`);
  const tabs = Entry.require(TabBarManager).currentTabViewController;
  if (tabs) await openWindow(context, tabs);
  await openWindow(context, Entry.require(MainViewController));
  await waitForWindow(context);
  await showAllEntrances(context);
  // A room number or an empty state ends here, with both columns as they are.
  if (!/^(left|right)$/.test(context.state)) return;
  new Finger(context.screen).tap(`${context.state}_btn_list/btn_list/list_direction`);
  await playSeconds(context, 0.6);
};

scene.shots = ['', 'left', 'right'];
