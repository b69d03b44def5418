/*
 * Plays the jigsaw event: boxes give pieces, and pieces fill a picture that pays rewards when its
 * last gap closes. The moves state their changes in the same names that `holdings` reports, so the
 * ledger can compare both. Gifts of pieces are booked through the settlements instead. When the
 * run changes, the ledger is cleared of the old run's holdings, using what was noted before the
 * change.
 */
import { ClientActivityType, ClientButtonType } from '../../../src/core/button-types';
import { isJigsawBox, JigsawController } from '../../../src/events/jigsaw/jigsaw-controller';
import {
  BOX_CHAIN,
  BOX_ITEM,
  OMNIPOTENT_JIGSAW_IDX,
} from '../../../src/events/jigsaw/jigsaw-define';
import { canGive, giveAwayByLink } from '../../../src/events/jigsaw/jigsaw-gifts';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import type { BoardSnapshot } from '../board-snapshot';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Move } from '../feature';
import { jigsawHoldingName } from '../holding-names';
import { type Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks } from '../paying';
import { useItem } from './board';
import { explainRetiredItems } from './quiet-changes';

const named = declareMoves('jigsaw', {
  all: ['give a jigsaw piece', 'open a jigsaw box', 'finish a jigsaw', 'place a jigsaw piece'],
});

const POINTS = resourceName(ResourceType.Jigsaw);
const PLACED = 'placed jigsaw pieces';
const jigsaw = () => JigsawController.instance;
/**
 * A function, because the piece numbers must be read from the controller at the time of use. The
 * wild piece is included, since it is held and used up like the others.
 */
const allPoints = () => [OMNIPOTENT_JIGSAW_IDX, ...jigsaw().allPieceNumbers];

/**
 * Opens every jigsaw box. Places pieces as soon as they complete a picture, or when nothing else is
 * urgent.
 */
export const feature = defineBotFeature((bot) => {
  const { JIGSAW_PASS } = ClientActivityType;
  const pass = passTactics(bot, 'jigsaw', (touch) => touch.tapEntrance(JIGSAW_PASS));
  const buyPack = packTactic(
    bot,
    'jigsaw',
    ClientButtonType.ACTIVITY_PACKAGE,
    () => jigsaw().isActivityOpen,
  );
  // The counter gives each gift a key of its own ('piece given 1', 'piece given 2'), so giving the
  // same piece twice makes two separate expectations.
  let gifts = 0;
  const noteGift = (point: number) =>
    bot.settlements.expectChange(pbMsg.NsGiveJigsaw, `piece given ${++gifts}`, [
      [jigsawHoldingName(point), -1],
    ]);
  return {
    *holdings() {
      for (const point of allPoints())
        yield [jigsawHoldingName(point), jigsaw().countUnplacedPieces(point)];
      yield [PLACED, jigsaw().activityData.boards.length];
      yield [POINTS, passOf('jigsaw').recordOf(jigsaw().activityId)?.exp ?? 0];
    },
    tactics: {
      // The order is the priority: boxes come first, as their pieces may fill gaps. A piece is
      // placed here only if a picture can be completed; otherwise that waits for `leisure`.
      collect: (board) =>
        openBox(board) ??
        (jigsaw().completablePictures > 0 ? placePiece() : undefined) ??
        pass.whileBuying() ??
        buyPack(),
      leisure: () => placePiece() ?? pass.atLeisure(),
    },
    whims: [() => givePiece(noteGift)],
    explainsFirst: true,
    // The outer function notes the run and its completable pictures before anything changes. The
    // inner one compares them with the state afterwards, so the two values must not be read later.
    explainChangesFromNow() {
      const { activityId, completablePictures } = jigsaw();
      return (open, move) => {
        if (activityId) open.explainGains([BOX_ITEM], move?.productCount ?? 0);
        if (activityId && move?.name === 'follow a guide') explainGuide(open);
        if (jigsaw().activityId === activityId) return;
        // In a new run, the old run's points and pieces are gone, whatever their number, so their
        // entries are dropped instead of explained one by one.
        for (const name of [POINTS, PLACED, ...allPoints().map(jigsawHoldingName)])
          open.delete(name);
        // Each picture that could be completed before the run changed counts as paid out. If there
        // were two, the rewards are explained twice.
        for (let paid = 0; paid < completablePictures; paid++) {
          open.explain(amountsInBooks(jigsaw().pictureRewards));
        }
        explainRetiredItems(open, BOX_CHAIN);
      };
    },
    windows: {
      jigsaw_view: (touch) => touch.tap('jigsaw_view/panel/close_btn'),
      give_jigsaw_view: (touch) => touch.tap('give_jigsaw_view/panel/close_btn'),
    },
  };
});

/**
 * Explains what the jigsaw's guide changes: its box contains a random piece, and its last step
 * places a piece.
 */
function explainGuide(open: Ledger): void {
  // The gained piece must be explained first. If a piece then still stands at -1, it is the one
  // that the guide placed; adding 1 to it and taking 1 from `PLACED` settles both entries.
  const pieces = allPoints().map(jigsawHoldingName);
  open.explainGains(pieces, 1);
  const used = pieces.find((name) => open.amount(name) === -1);
  if (used) open.add(used, 1).add(PLACED, -1);
}

/**
 * Only gives away a piece whose place in the picture is already filled, so the gift doesn't cost
 * the bot a piece that it needs for a gap.
 */
function givePiece(noteGift: (point: number) => void): Move | undefined {
  const point = jigsaw().allPieceNumbers.find((one) => canGive(one) && jigsaw().isPlaced(one));
  if (!point || !jigsaw().isActivityValid()) return undefined;
  return {
    name: named('give a jigsaw piece'),
    page: 'home',
    byRules() {
      noteGift(point);
      return giveAwayByLink(point);
    },
    async byTouch(touch) {
      await touch.tapEntrance(ClientActivityType.JIGSAW);
      await touch.tap(`jigsaw_view/panel/tray/${point}`);
      // Noted just before the tap that gives the piece. The taps above only open the window and
      // select it, so noting it earlier would announce a gift that may not happen.
      noteGift(point);
      await touch.tap('give_btn');
    },
  };
}

/**
 * Without known odds there is no move, even if a box is free. The entries after the spread replace
 * those of `useItem`: one box becomes one point and exactly one random piece.
 */
function openBox({ free }: BoardSnapshot): Move | undefined {
  const grid = jigsaw().areOddsKnown && free.find(({ item }) => isJigsawBox(item));
  if (!grid) return undefined;
  return {
    ...useItem(grid),
    name: named('open a jigsaw box'),
    change: [
      [BOX_ITEM, -1],
      [POINTS, 1],
    ],
    randomGains: { names: allPoints().map(jigsawHoldingName), least: 1, most: 1 },
  };
}

/**
 * Places a piece in the picture. The wild piece, which fits everywhere, is kept until it can
 * complete the picture.
 */
function placePiece(): Move | undefined {
  if (!jigsaw().isActivityValid()) return undefined;
  const gaps = jigsaw().allPieceNumbers.filter((point) => !jigsaw().isPlaced(point));
  const own = gaps.find((point) => jigsaw().canPlace(point));
  // A fitting piece of its own goes first. Without one, the wild piece fills the first gap, but
  // only if the picture can be completed. `point` is the place to fill and `used` the piece spent;
  // they differ only for the wild piece.
  const point = own ?? (jigsaw().completablePictures > 0 ? gaps[0] : undefined);
  if (point === undefined) return undefined;
  const used = own ?? OMNIPOTENT_JIGSAW_IDX;
  // Filling the last gap empties the picture. With 9 pieces, 8 were placed before and 0 are
  // afterwards, so `PLACED` changes by 1 - 9 = -8, and the rewards are added.
  const isLast = gaps.length === 1;
  return {
    name: named(isLast ? 'finish a jigsaw' : 'place a jigsaw piece'),
    change: [
      [jigsawHoldingName(used), -1],
      [PLACED, isLast ? 1 - jigsaw().allPieceNumbers.length : 1],
      ...(isLast ? amountsInBooks(jigsaw().pictureRewards) : []),
    ],
    page: 'home',
    watchSeconds: isLast ? 3 : 0,
    byRules: () => jigsaw().placePiece(point, used),
    async byTouch(touch) {
      await touch.tapEntrance(ClientActivityType.JIGSAW);
      await touch.tap(`jigsaw_view/panel/tray/${used}`);
      // An ordinary piece has just one place, so the tap in the tray is enough. The wild piece
      // also needs a tap on the gap.
      if (!own) await touch.tap(`jigsaw_view/panel/places/${point}`);
    },
  };
}
