/*
 * Covers the puzzle event: whole runs by the bot, the rules for placing a piece, a gift that is
 * sent twice, and the payment of pictures. Apart from the first test, the tests stock up with
 * `addPieces` and read the stock back with `held`, so most expected numbers are what is left of
 * one kind.
 */
import { expect, test } from 'vitest';
import { tuning } from '../../content/tables/tunables';
import { isJigsawBox, JigsawController } from '../../src/events/jigsaw/jigsaw-controller';
import { giveAwayByLink } from '../../src/events/jigsaw/jigsaw-gifts';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf, mainBoard } from '../../tools/bot/board-snapshot';
import { playTwoRuns, startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const event = () => JigsawController.instance;
const boxes = () =>
  mainBoard().gameBoard.boardGrids.filter(({ item }) => item && isJigsawBox(item));
const held = (point: number) => event().countUnplacedPieces(point);
/**
 * Adds pieces. Each digit is the number of pieces of one kind, and the first is the piece that fits
 * everywhere.
 */
const addPieces = (counts: string) => {
  for (const [point, count] of [...counts].entries()) event().addJigsawRes(point, Number(count));
};

test('the bot collects puzzle pieces through two runs of the event despite simulated failures', async () => {
  await playTwoRuns({
    name: 'jigsaw',
    event,
    hasPlayed: () => passOf('jigsaw').passCardValue >= 2,
    expectNothingLeft(when) {
      const { blocks, boards } = event().activityData;
      // A new run begins with one piece of kind 0 in stock, and a closed run leaves none.
      expect([boxes(), blocks, boards, held(0)]).toEqual([[], [], [], when === 'begun' ? 1 : 0]);
    },
  });
});

test('a piece only fits into its own empty place, and after a number of boxes one contains a piece that fits everywhere', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['jigsaw'], keepsBooks: false });
  // Adds two pieces of kind 1 and one of kind 2. The piece of kind 0 in the table below is the one
  // with which a run begins.
  addPieces('021');
  // The rows build on each other, so their order matters. The first fills place 1, which is why
  // the next two are refused there. Place 3 refuses piece 3, of which there is none, and piece 2,
  // which belongs elsewhere, but then takes piece 0. That uses up piece 0, so place 4 can't be
  // filled with it.
  for (const [point, piece, outcome, left] of [
    [1, 1, 'placed', [1, 1, 1]],
    [1, 1, 'refused', [1, 1, 1]],
    [1, 0, 'refused', [1, 1, 1]],
    [3, 3, 'refused', [1, 1, 1]],
    [3, 2, 'refused', [1, 1, 1]],
    [10, 0, 'refused', [1, 1, 1]],
    [3, 0, 'placed', [0, 1, 1]],
    [4, 0, 'refused', [0, 1, 1]],
  ] as const) {
    expect([event().placePiece(point, piece), [0, 1, 2].map(held)]).toEqual([outcome, left]);
  }

  await session.playUntil(() => event().areOddsKnown);
  // One box below the limit, so the next box has to contain piece 0 and set the count back to 0.
  event().activityData.boxGetCount = tuning.boxesUntilWildPiece - 1;
  expect([event().takeJigsaw(), event().activityData.boxGetCount]).toEqual([0, 0]);
});

test('a player who gives a piece again before the first reply has arrived gives away only one', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['jigsaw'], keepsBooks: false });
  addPieces('0004');
  event().placePiece(3, 3);
  await passSeconds(session, 2);
  session.phone.fateOf = () => 'unanswered';
  const first = giveAwayByLink(3);
  await passSeconds(session, 10);
  session.phone.fateOf = () => 'fine';
  const second = giveAwayByLink(3);
  await passSeconds(session, 60);
  // Of four pieces, one was placed and one given away, so 4 - 1 - 1 = 2 are left. Both calls
  // return false, although a piece has gone.
  expect([await first, await second, held(3)]).toEqual([false, false, 2]);
});

test('the last piece pays the picture once, and pictures that the player could have completed are paid at the end of the run', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['jigsaw'] });
  // Four pieces of kind 1 and three of each kind from 2 to 9. When the bot has completed one
  // picture, kind 1 falls to 3 and the others to 2, which is enough for two more pictures.
  addPieces('0433333333');
  session.books.open();
  await session.playUntil(() => held(9) === 2);
  expect([event().activityData.boards, held(1), event().completablePictures]).toEqual([[], 3, 2]);

  // Read after the first picture is complete, so the difference only contains the two pictures
  // that are paid at the end, at 10 diamonds each.
  const diamonds = balanceOf(ResourceType.Diamond);
  await session.closeAndReopenAfter((event().activity?.intervalToClose() ?? 0) + 60);
  await session.closeAndReopenAfter(60);
  expect(balanceOf(ResourceType.Diamond) - diamonds).toBe(2 * 10);
});
