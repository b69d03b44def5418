/*
 * Checks the rules for buying room objects, saving progress, moving to the next room and paying
 * for puzzle choices. Small config tables and fresh rules are set up before each test. The shared
 * `room` looks up the tables and the player's record whenever it is asked, so a test can add stars
 * or replace a table midway and see the effect at once.
 */
import { beforeEach, expect, it } from 'vitest';
import { LockAreaModel, MergeItemModel, PuzzleModel, SceneModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import { setupFreshRules } from '../../core/setup-rules';
import { stage } from '../../engine';
import { openScreen } from '../../engine/host/node/open-screen';
import { playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { UserDataModel } from '../../player/user-data-model';
import { roomsFeature } from '../feature';
import type { CurrentRoom } from './current-room';
import { makeNextRoomCurrent } from './make-next-room-current';
import { RoomConfigController } from './room-config-controller';
import { RoomInfoProvider } from './room-info-provider';
import { roomPuzzles } from './room-puzzles';
import { UserSceneDataModel } from './user-scene-data-model';

let room: CurrentRoom;

/**
 * `after` is the id of the object that must be built first; an empty one starts a line.
 */
const object = (id: string, price: number, after = '') => ({
  id,
  belongArea: 12,
  unlockMagicnum: price,
  unlockType: after,
  xpreward: 3,
});

beforeEach(async () => {
  await openScreen();
  stage.root.getComponent(Entry)?.destroy();
  // Room 12 is the first despite its place in the table, because its `exunlockArea` is '0'. Its
  // second built object, whichever that is, brings item 7.
  LockAreaModel.replaceModels([
    { id: '13', exunlockArea: '12' },
    { id: '12', exunlockArea: '0', unlockprogress: ['2'], unlockreward: ['7'] },
  ]);
  // The table may list an object before the one that it follows.
  SceneModel.replaceModels([
    object('22', 5, '21'),
    object('31', 4),
    object('21', 0),
    { ...object('41', 1), belongArea: 13 },
  ]);
  MergeItemModel.replaceModels([{ id: '7' }]);
  setupFreshRules([playerFeature, roomsFeature]);
  // This object is created once, when its module loads, and keeps no progress of its own.
  room = RoomInfoProvider.mainRoom;
});

const { Star, Exp } = ResourceType;
const stars = (amount: number) =>
  PlayerManager.instance.userResData.setResourceByType(Star, amount);

it('begins in the room that no other precedes, and arranges its objects in lines', () => {
  expect(room.roomId).toBe('12');
  // Lines follow the table order of their first objects, so 31 comes before 21. Object 22 is
  // listed earlier but starts no line.
  expect(room.upgradeLines.map((line) => line.map(({ id }) => id))).toEqual([['31'], ['21', '22']]);
  expect(RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, '12')?.id).toBe('13');
});

it('sells the objects of a line one after the other, each only once and only for its full price', () => {
  stars(4);
  expect(room.unlockRoomObject('22')).toBeNull();
  expect(room.unlockRoomObject('21')).toMatchObject({ rewardItemId: undefined });
  expect(room.unlockRoomObject('21')).toBeNull();
  // Object 22 is next in its line now, but costs 5 and the player has 4. Object 31 costs exactly
  // 4.
  expect([room.canRoomObjectBuild('22'), room.canRoomObjectBuild('31')]).toEqual([false, true]);
  expect(room.unlockRoomObject('31')).toMatchObject({ rewardItemId: '7' });

  const { userData, userResData } = PlayerManager.instance;
  expect([Star, Exp].map((type) => userResData.getResourceByType(type))).toEqual([0, 6]);
  expect(userData.unclaimedData.unclaimedItemData.datas).toMatchObject([{ itemId: '7', count: 1 }]);
  // 2 of 3 objects are 66.67 percent, rounded down to 66. Object 22 is left, and no stars remain
  // for it.
  expect([room.roomSpeed, room.roomProgress, room.hasRoomObjectCanUnlock]).toEqual([
    '2/3',
    66,
    false,
  ]);
  // The object is looked up before any other check, so an unknown id throws instead of returning
  // null.
  expect(() => room.unlockRoomObject('99')).toThrow('99 not found');
});

it('counts only objects that the room still has after its table has changed', () => {
  stars(9);
  for (const id of ['21', '31']) room.unlockRoomObject(id);
  // Object 31 is gone from the new table, so of the two built objects only 21 still counts.
  SceneModel.replaceModels([object('21', 0), object('51', 4)]);
  expect([room.roomSpeed, room.isRoomObjectAllBuilt]).toEqual(['1/2', false]);
  expect(room.nextToBuildObjectIds()).toEqual(['51']);
});

it('saves the room, and clears its progress when the next room begins', () => {
  stars(9);
  room.unlockRoomObject('31');
  RoomInfoProvider.sceneData.updateScenePuzzle(2, 1);
  PlayerManager.forceSync();
  // A new model shows what was really saved, apart from the one in use.
  const kept = new UserDataModel().getArea(UserSceneDataModel);
  expect([kept.currentRoomId, kept.allBuiltObjectIds, kept.puzzleId]).toEqual(['12', ['31'], 2]);
  // Entering the same room again clears its objects but keeps the puzzle; only a different room
  // resets that to 0.
  kept.gotoScene('12');
  expect([kept.allBuiltObjectIds, kept.puzzleId]).toEqual([[], 2]);
  kept.gotoScene('13');
  expect([kept.currentRoomId, kept.puzzleId]).toEqual(['13', 0]);
});

it('goes to the next room only from a finished one, and never from the last', () => {
  // Room 12 costs 0 + 5 + 4, which leaves 1 star for object 41.
  stars(10);
  for (const id of ['21', '22']) room.unlockRoomObject(id);
  expect([makeNextRoomCurrent(), room.roomId]).toEqual([false, '12']);
  room.unlockRoomObject('31');
  // The elements are evaluated from left to right, so `roomAllBuilt` is read before the move,
  // while room 13 still follows.
  expect([room.roomAllBuilt, makeNextRoomCurrent(), room.roomId]).toEqual([false, true, '13']);
  room.unlockRoomObject('41');
  expect([room.roomAllBuilt, makeNextRoomCurrent(), room.builtObjectIds]).toEqual([
    true,
    false,
    ['41'],
  ]);
});

it('charges each puzzle choice once, in the order of the puzzles, and only at the price that the player saw', () => {
  PuzzleModel.replaceModels(
    [1, 2].map((puzzleID) => ({ id: `${puzzleID}`, room: '12', puzzleID, itemPrice: 10 })),
  );
  // A room gives its stars once, however often the game restarts before the first choice.
  stars(100);
  // The first pass adds 2 × 10 for each of the two puzzles, 40 in all. The second finds `puzzleId`
  // at 1 and adds nothing.
  for (let start = 0; start < 2; start++) roomPuzzles.giveStarsForChoices();
  expect(room.starCount).toBe(140);

  // 25 stars pay for two choices at 10. With 5 left the price drops to 0, so the last puzzle is
  // refused at 10 and accepted at 0.
  stars(25);
  const choices = [
    // Puzzle number, whether the choice is the right one, and the price that the player saw. Then
    // the expected result: whether the choice is accepted, and how many stars are left.
    [2, true, 10, false, 25],
    [1, false, 0, false, 25],
    [1, false, 10, true, 15],
    [1, false, 10, false, 15],
    [1, true, 10, true, 5],
    [1, false, 0, false, 5],
    [2, true, 10, false, 5],
    [2, true, 0, true, 5],
  ] as const;
  for (const [puzzle, isFine, price, ...result] of choices) {
    expect(roomPuzzles.hasUnfinishedPuzzle).toBe(true);
    expect([roomPuzzles.payAndSaveChoice(puzzle, isFine, price), room.starCount]).toEqual(result);
  }
  // After puzzle 2 the next number would be 3, more than the room's two rows, so none is left.
  expect(roomPuzzles.hasUnfinishedPuzzle).toBe(false);
});
