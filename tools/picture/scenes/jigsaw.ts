/*
 * Gives the player jigsaw pieces and opens the window, board or record that shows them. The pieces
 * go through the shared jigsaw controller, so a state collects them before it opens its window.
 * Windows are opened either with `showView` or, where the view is needed afterwards, with
 * `openWindow`.
 */
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { putItemInBoard } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { timers } from '../../../src/engine';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { JigsawController } from '../../../src/events/jigsaw/jigsaw-controller';
import {
  ActivityTriggerType,
  BOX_ITEM,
  GiveViewType,
} from '../../../src/events/jigsaw/jigsaw-define';
import {
  ActivityPackageViewController,
  GiveJigsawViewController,
  JigsawRecordViewController,
  JigsawRuleViewController,
  JigsawViewController,
  showPieceAsReward,
} from '../../../src/events/jigsaw/jigsaw-windows';
import { JigsawRecordView } from '../../../src/events/jigsaw/views/jigsaw-record-view';
import { pbMsg } from '../../../src/protocol/messages';
import { mainBoard } from '../../bot/board-snapshot';
import { eventScene } from '../event-pictures';
import { openWindow } from '../open-game';

/**
 * Adds the pieces of both lists to the player's stock and then places those of the first. Adding
 * comes first because a piece has to be owned before it is placed. `collect([8], [8, 8])` adds
 * piece 8 three times and places it once.
 */
function collect(placed: readonly number[], held: readonly number[] = []): void {
  const jigsaw = JigsawController.instance;
  for (const point of [...placed, ...held]) jigsaw.addJigsawRes(point, 1);
  for (const point of placed) jigsaw.placePiece(point);
}

const openPicture = () =>
  Entry.require(JigsawViewController).showView(ActivityTriggerType.MainClick);
/**
 * The gift is piece 8 in both directions, so `give` has to collect that piece first.
 */
const openGift = (type: GiveViewType) =>
  Entry.require(GiveJigsawViewController).showViewByType(8, type);

/**
 * The jigsaw. `--state`: picture, nearlyFinished, boxOnBoard, piece, give, receive, record, rule,
 * pack. In nearlyFinished-2, two other pictures are finished already.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_JIGSAW, {
  picture() {
    // Piece 4 is both placed and held twice, so the picture includes spare pieces. Pieces 3 and 9
    // are held but not yet placed.
    collect([1, 4, 5, 8], [3, 4, 4, 9]);
    openPicture();
  },
  nearlyFinished(_, finishedPictures) {
    // The suffix is the number of finished pictures: 2 runs the loop twice. Without a suffix the
    // number is 0 or NaN, and the loop does not run.
    for (let count = 0; count < Number(finishedPictures); count++) {
      collect(JigsawController.instance.allPieceNumbers);
    }
    // Piece 6 is left out, so one gap stays open.
    collect([1, 2, 3, 4, 5, 7, 8, 9]);
    openPicture();
  },
  async boxOnBoard({ screen }) {
    collect([1, 4, 5, 8], [3]);
    const board = mainBoard();
    // Empties the first cell with a free item to make room for the box. This has to happen before
    // the box is put in. If no such cell exists, the board stays as it is.
    const cell = board.gameBoard.boardGrids.find(({ freeItem }) => freeItem);
    if (cell) cell.item = null;
    const box = ItemFactory.createItem(BOX_ITEM);
    if (box) putItemInBoard(board, box, { x: 0, y: 0 });
    // Comes after both changes, so that they are announced together.
    announceChangeAndDiscoveries(board);
    await screen.runUntilSettled(timers.sleep(1));
  },
  async piece({ screen }) {
    showPieceAsReward(8);
    await screen.runUntilSettled(timers.sleep(3));
  },
  give() {
    collect([8], [8, 8]);
    openGift(GiveViewType.GiveView);
  },
  receive: () => openGift(GiveViewType.ReceiveView),
  async record(context) {
    const window = Entry.require(JigsawRecordViewController);
    await openWindow(context, window);
    await context.screen.runUntilSettled(timers.sleep(1));
    // The first record has no player and the second names one, which shows both kinds of row.
    const gifts = [{ jigsawId: 8 }, { jigsawId: 3, uid: '7', nickName: '阿桂', level: 21 }];
    // The check narrows the type for `showRecords`. If the window has no such view, the records
    // are left out.
    if (!(window.view instanceof JigsawRecordView)) return;
    window.view.showRecords(gifts.map((gift) => pbMsg.JigsawExchangeRecord.create(gift)));
  },
  rule: () => Entry.require(JigsawRuleViewController).showView(undefined),
  pack: () =>
    Entry.require(ActivityPackageViewController).showView({ triggerType: PackTrigger.Button }),
});
