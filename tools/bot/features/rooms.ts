import { PuzzleModel, SceneModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { ResourceType } from '../../../src/player/resource-type';
import type { BaseRoomViewController } from '../../../src/rooms/base-room-view-controller';
import { makeNextRoomCurrent } from '../../../src/rooms/model/make-next-room-current';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { roomPuzzles } from '../../../src/rooms/model/room-puzzles';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { type Bot, defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { NETWORK_TIMEOUT, NotShownError, type Touch } from '../touch';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('rooms', { all: ['build', 'enter the next room'] });

const STAR = resourceName(ResourceType.Star);
const BUILT = 'objects built';

/**
 * Returns how many rooms are finished. The current room counts as soon as everything in it is
 * built.
 */
export function roomsDone(): number {
  const { roomId, isRoomObjectAllBuilt } = RoomInfoProvider.mainRoom;
  return (Number(roomId) % 1000) - 1 + Number(isRoomObjectAllBuilt);
}

export const feature = defineBotFeature((bot) => ({
  holdings: () => [[BUILT, objectsBuilt()]],
  tactics: {
    build() {
      const { mainRoom: room } = RoomInfoProvider;
      if (room.isRoomObjectAllBuilt) return room.nextRoom && nextRoom(room.nextRoom.id, bot);
      const objectId = room.nextToBuildObjectIds().find((id) => room.canRoomObjectBuild(id));
      return objectId ? build(objectId) : undefined;
    },
  },
  explainChangesFromNow() {
    const wasPuzzled = isPuzzleOpen();
    const before = roomWithStartedPuzzles();
    return (open) => {
      const now = roomWithStartedPuzzles();
      const gift = now && now !== before ? puzzlesCostAtMost() : 0;
      // The record doesn't say for how many choices the player has paid.
      const paid = gift - open.amount(STAR);
      const isPlausible = paid >= 0 && paid <= puzzlesCostAtMost();
      if ((wasPuzzled || gift) && isPlausible) open.delete(STAR);
    };
  },
  windows: {
    'choice_item_1/target': (touch) => {
      // A puzzle may cost the stars that the player needed for the current move. It counts as a
      // pop-up, so that the bot may try that move again.
      touch.popupsPassed++;
      touch.tapNow(visibleNode(`choice_item_${bot.pick([1, 2])}/target`));
    },
  },
  // If a bad network has interrupted the puzzles, they return with the next start. Until then, the
  // player can continue, and one of these buttons is visible.
  isBlocking: () =>
    roomPuzzles.hasUnfinishedPuzzle && !visibleNode('tab_bar') && !visibleNode('back_btn'),
}));

/** Whether the room has puzzles that the player must solve before building anything. */
const isPuzzleOpen = (): boolean => roomPuzzles.hasUnfinishedPuzzle;

/**
 * Returns the current room's id if the player has reached its first puzzle. At that moment, the game
 * gives the stars for the room's puzzles.
 */
const roomWithStartedPuzzles = (): string | null =>
  RoomInfoProvider.sceneData.puzzleId > 0 ? RoomInfoProvider.mainRoom.roomId : null;

function objectsBuilt(): number {
  const { roomId, builtObjectIds } = RoomInfoProvider.mainRoom;
  const earlier = SceneModel.modelsArray.filter(({ belongArea }) => belongArea < Number(roomId));
  return earlier.length + builtObjectIds.length;
}

export function build(objectId: string): Move {
  const { mainRoom: room } = RoomInfoProvider;
  const object = room.objects.find(({ id }) => id === objectId);
  const gift = room.getNextBuildRewardItemId();
  return {
    name: named('build'),
    page: 'home',
    watchSeconds: 4,
    change: [
      [BUILT, 1],
      [STAR, -(object?.unlockMagicnum ?? 0)],
      [resourceName(ResourceType.Exp), object?.xpreward ?? 0],
      [gift ?? '', gift ? 1 : 0],
    ],
    byRules: () => room.unlockRoomObject(objectId),
    byTouch: (touch) => buildByTouch(touch, Entry.getController(RoomViewController), objectId),
  };
}

/**
 * Builds an object by a tap on its price in the room. While the room is still loading, the finger
 * uses the list of objects instead.
 */
export async function buildByTouch(
  touch: Touch,
  page: BaseRoomViewController | null,
  objectId: string,
): Promise<void> {
  const isPossible = () => page?.room.canRoomObjectBuild(objectId);
  if (!page?.isRoomShown) {
    await touch.tap('build_btn');
    await touch.tap(() => visibleNodes('enter_btn/jade')[0]);
  }
  await touch.handleWindowsUntil(() => {
    const tip = page?.view?.getShortcutPosition(objectId);
    if (tip && isPossible()) touch.tapNow({ x: tip.x, y: tip.y + 52 });
    return !isPossible();
  });
  if (page?.room.isObjectIdUnlocked(objectId) || touch.isDead) return;
  throw new NotShownError(`The player can no longer pay for object ${objectId}.`);
}

/** Solves all puzzles of the room. Each takes one choice, or two if the first was wrong. */
function solvePuzzles(bot: Bot): void {
  if (!roomPuzzles.hasUnfinishedPuzzle) return;
  roomPuzzles.giveStarsForChoices();
  for (let id = roomPuzzles.nextPuzzleId; id !== null; id = roomPuzzles.nextPuzzleId) {
    if (bot.pick([true, false]))
      roomPuzzles.payAndSaveChoice(id, false, roomPuzzles.priceIfAffordable(id));
    if (!roomPuzzles.payAndSaveChoice(id, true, roomPuzzles.priceIfAffordable(id))) {
      throw new Error(`Puzzle ${id} doesn't accept the right choice.`);
    }
  }
}

/** Returns the total price of the room's puzzles if the player pays for both choices in each. */
function puzzlesCostAtMost(): number {
  const rows = PuzzleModel.modelsArray.filter(
    ({ room }) => room === RoomInfoProvider.mainRoom.roomId,
  );
  return rows.reduce((sum, { itemPrice }) => sum + 2 * itemPrice, 0);
}

const nextRoom = (roomId: string, bot: Bot): Move => ({
  name: named('enter the next room'),
  page: 'home',
  watchSeconds: 20,
  byRules() {
    if (makeNextRoomCurrent()) solvePuzzles(bot);
  },
  // On a bad network, the new room's pictures may take long.
  byTouch: (touch) =>
    touch.handleWindowsUntil(() => RoomInfoProvider.mainRoom.roomId === roomId, NETWORK_TIMEOUT),
});
