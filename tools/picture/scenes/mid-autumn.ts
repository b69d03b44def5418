/*
 * Fills the small board of the mid-autumn event with items and opens the event's windows over it.
 * Items are created from ids, put on the board and then announced in one go. Most states share one
 * way to open the window with a few basic items, and the end window works out its rewards from
 * what lies on the board.
 */
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { putItemInBoard } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { timers } from '../../../src/engine';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { MidAutumnController } from '../../../src/events/mid-autumn/mid-autumn-controller';
import {
  MidAtumPackageViewController,
  MidAutumnActivityOpenViewController,
  MidAutumnActivityViewController,
  MidAutumnEndViewController,
} from '../../../src/events/mid-autumn/mid-autumn-windows';
import { getMiniBoardRewards } from '../../../src/events/mid-autumn/moon-line';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow } from '../open-game';
import type { SceneContext } from '../scene';

const event = () => MidAutumnController.instance;

function placeItems(...itemIds: string[]): void {
  const { board } = event().userMiniBoardData;
  if (!board) return;
  // Spreads the items so that they do not start at one point: the first five aim at x 0, 230, 460,
  // 130 and 360, while y falls from 500 in steps of 70. The eighth reaches y 10, so a ninth would
  // fall below 0. Ids that give no item are skipped but still use up their place.
  for (const [index, itemId] of itemIds.entries()) {
    const item = ItemFactory.createItem(itemId);
    if (item) putItemInBoard(board, item, { x: (index * 230) % 560, y: 500 - index * 70 });
  }
  announceChangeAndDiscoveries(board);
}

async function openWith(context: SceneContext, ...itemIds: string[]): Promise<void> {
  // Items are placed before the window opens, so it shows them from the start.
  placeItems('1740011', '1740012', '10216', '10221', ...itemIds);
  await openWindow(context, Entry.require(MidAutumnActivityViewController));
}

/** The mid-autumn event. `--state`: earnedMoon, mini, cake, discovery, welcome, pack, end. */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_MIDATUM, {
  async earnedMoon({ screen }) {
    passOf('midAutumn').addExpAndUplevel(1, { animationPoint: { x: 420, y: 700 } });
    // Stops after 0.4 seconds, while the points may still be on their way.
    await screen.runUntilSettled(timers.sleep(0.4));
  },
  mini: (context) => openWith(context, '1740013'),
  cake: (context) => openWith(context, '1740014', '1740015'),
  async discovery(context) {
    await openWith(context);
    // Placed while the window is already open, so that the announcement reaches it. Counting
    // starts again at 0, so the item aims at x 0, y 500.
    placeItems('1740014');
    await context.screen.runUntilSettled(timers.sleep(1.2));
  },
  welcome: () => Entry.require(MidAutumnActivityOpenViewController).showView(undefined),
  pack: () =>
    Entry.require(MidAtumPackageViewController).showView({ triggerType: PackTrigger.Button }),
  end() {
    const window = Entry.require(MidAutumnEndViewController);
    const cakes = Array<string>(4).fill('1740015');
    placeItems(...cakes, '1740014', '10216', '10221', '10230');
    // The rewards are taken from the board, so the items must be placed first. The window gets its
    // result before it is shown.
    window.announceResult(getMiniBoardRewards(event().userMiniBoardData));
    window.showView(undefined);
  },
});
