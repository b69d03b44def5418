/*
 * Checks which themes and NPCs a player owns and wears while events open and end. A real
 * `ThemeController` works on `data`, which the mocked `player.themeData` returns, so a second call
 * of `start` acts like a later launch with the same record. Tests steer the event through `candy`,
 * whose values `event` reads at each call, and then call `updateEventThemes`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BoardThemeModel } from '../../config/models';
import { attachDuringTest } from '../../core/stub-port';
import { UserThemeDataModel } from '../../player/small-areas';
import { type EventTheme, eventThemes, player } from './ports';
import { ThemeController, ThemeType } from './theme-controller';

const CANDY = '1560021';
const candy = { playable: false, over: true };
/**
 * Shared by the tests and changed by them. `beforeEach` doesn't reset it, so a test that uses it
 * has to set it and `candy` up itself.
 */
const event: EventTheme = {
  themeId: CANDY,
  isPlayable: () => candy.playable,
  isOver: () => candy.over,
  hasChangeTheme: false,
};

let data: UserThemeDataModel;
let themes: ThemeController;

function start(): void {
  themes = new ThemeController();
  themes.gameStart();
}

beforeEach(() => {
  const board = { themeType: ThemeType.Board, themeOpen: 1, receiveWay: '0' };
  // 'sold' isn't free, because its empty `receiveWay` parses to NaN, and NaN <= 0 is false.
  BoardThemeModel.replaceModels([
    { ...board, id: 'lane' },
    { ...board, id: 'sold', receiveWay: '' },
    { ...board, id: 'pier' },
    { ...board, id: CANDY, themeOpen: 0, receiveWay: '1' },
    { id: 'a', themeType: ThemeType.NPC, themePicture: 'NPC1', themeOpen: 1 },
    { id: 'b', themeType: ThemeType.NPC, themePicture: 'NPC2', themeOpen: 1 },
  ]);
  data = new UserThemeDataModel();
  vi.spyOn(player, 'themeData').mockImplementation(() => data);
});

test('a new player wears the first theme, owns the free ones and has chosen all NPCs', () => {
  start();
  expect(data).toMatchObject({
    currentBoardTheme: 'lane',
    unlockedBoardThemes: ['lane', 'pier'],
    chosenNPCs: ['a', 'b'],
  });
  // The method is passed without its object, which works because it doesn't use `this`.
  expect(themes.chosenNPCNames().map(themes.npcPathWithName)).toEqual([
    'gameassets/tasknpcspine-4/NPC1',
    'remote/tasknpcspine/NPC2',
  ]);
});

test('an event gives its theme, puts it on only once, and takes it back at the end', () => {
  attachDuringTest(eventThemes, event);
  const state = () => [data.currentBoardTheme, themes.isBoardThemeUnlocked(CANDY)];
  start();
  candy.playable = true;
  themes.updateEventThemes();
  expect(state()).toEqual([CANDY, true]);
  themes.saveChosenThemeId('pier');
  start();
  expect(state()).toEqual(['pier', true]);
  // A player whose level is too low can't play the event, but that doesn't end it.
  Object.assign(candy, { playable: false, over: false });
  themes.saveChosenThemeId(CANDY);
  themes.updateEventThemes();
  expect(state()).toEqual([CANDY, true]);
  // Choosing 'pier' by hand didn't reorder the owned themes, so 'lane' is still first and replaces
  // the lost one.
  candy.over = true;
  themes.updateEventThemes();
  expect(state()).toEqual(['lane', false]);
});

test('after the event, the player wears the theme from before the event again', () => {
  attachDuringTest(eventThemes, event);
  Object.assign(candy, { playable: false, over: true });
  event.hasChangeTheme = false;
  start();
  themes.saveChosenThemeId('pier');
  // Putting on the event's theme moves 'pier' to the front of the owned ones, where the end of the
  // event finds it.
  candy.playable = true;
  themes.updateEventThemes();
  expect(data.currentBoardTheme).toBe(CANDY);
  candy.playable = false;
  themes.updateEventThemes();
  expect(data.currentBoardTheme).toBe('pier');
});

test('if the scratch cards and the balloons open together, the player wears the theme of the balloons', () => {
  const open = { isPlayable: () => true, isOver: () => false };
  // Attached in the opposite order to `EVENT_THEMES`, so without sorting '1560014' would be put on
  // last and win.
  for (const themeId of ['1560015', '1560014']) {
    attachDuringTest(eventThemes, { ...open, themeId, hasChangeTheme: false });
  }
  start();
  expect(data.currentBoardTheme).toBe('1560015');
});
