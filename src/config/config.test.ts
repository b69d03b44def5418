/*
 * Checks how design tables get from an encoded message into typed rows, and from there into
 * lookups by id or index and into the tunables. The tables live in static members of the model
 * classes, so the tests share them, and the same small set is loaded again before each test. Some
 * tests then pass a partial message to `override`, which replaces the tables it contains and
 * leaves the others alone.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { pbMsg } from '../protocol/messages';
import { ClientConfigManager } from './client-config-manager';
import { ManagerConfig } from './manager-config';
import {
  ChefTaskModel,
  GuideModel,
  MainTaskModel,
  PackArrayModel,
  PackModel,
  PropsModel,
  SnowtaskModel,
} from './models';
import { tunableLists, tunables } from './tunables';

/**
 * The three packs feed `startDiamonds`, `roomShareEnergy` and `starsPerWorkshopPoint`, in this
 * order. The id 7 occurs twice in `propss`, so that a test can tell which of the rows a lookup
 * returns.
 */
const shipped: Parameters<typeof pbMsg.ClientConfig.encode>[0] = {
  packs: [
    { id: '30071', unlockprice: 12.5 },
    { id: '30074', unlockprice: 0 },
    { id: '30255', unlockprice: 9 },
  ],
  packArrays: [{ id: '9990012', unlockprice: ['1', '2'] }],
  guides: [{ id: '210001', force: true, display: [1, 16], npclocation: [40, -260] }],
  mainTasks: [{ id: '1', taskItems: ['10052'] }],
  propss: [{ id: '7', item1: 'first' }, { id: '8' }, { id: '7', item1: 'last' }],
};

beforeEach(() => {
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(shipped));
});

describe('rows of a design table', () => {
  // A list of texts must end up as if it were joined with commas and split again: [''] gives an
  // empty text and so no element, but ['', ''] gives ',' and so two. Among numbers, a blank
  // between commas counts as 0, and `x` as NaN.
  test.each([
    ['a list of numbers', new GuideModel(), { display: [5, 7] }, { display: [5, 7] }],
    [
      'numbers as one text',
      new GuideModel(),
      { display: '5, ,x' },
      { display: [5, 0, Number.NaN] },
    ],
    [
      'a comma inside an element',
      new GuideModel(),
      { action: ['a,b', 'c'] },
      { action: ['a', 'b', 'c'] },
    ],
    ['one empty text', new GuideModel(), { action: [''] }, { action: [] }],
    ['two empty texts', new GuideModel(), { action: ['', ''] }, { action: ['', ''] }],
    ['nothing', new SnowtaskModel(), {}, { id: '', taskType: 0, taskItems: [], taskBonus: 0 }],
    ['null', new GuideModel(), { force: null, next: null }, { force: false, next: '' }],
    ['a text of another kind', new GuideModel(), { next: 12 }, { next: '12' }],
  ])('are filled correctly from %s', (_, row, record, members) => {
    row.fromJSON(record);
    expect(row).toMatchObject(members);
  });

  test('have their fields in the order of the record, even before they are filled', () => {
    const order = ['id', 'taskType', 'taskItems', 'taskBonus'];
    expect(Object.keys(new SnowtaskModel())).toEqual(order);
  });

  test('have different classes in tables with the same fields', () => {
    expect(MainTaskModel.getModelByIndex(0)).toBeInstanceOf(MainTaskModel);
    expect(MainTaskModel.getModelByIndex(0)).not.toBeInstanceOf(ChefTaskModel);
    expect(ChefTaskModel.modelsArray).toEqual([]);
  });
});

test('rows are found by their exact id and by their index', () => {
  expect(PropsModel.getModelById('7')?.item1).toBe('last');
  expect(PropsModel.modelsArray.map((row) => row.id)).toEqual(['7', '8', '7']);
  // Ids are compared as texts, so a leading zero makes a different id.
  expect(PropsModel.getModelById('07')).toBeUndefined();
  expect(PropsModel.getModelByIndex(-1)).toBeUndefined();
  expect(PropsModel.getModelByIndex(3)).toBeUndefined();
});

test('a tunable keeps its shipped value if the server leaves it out or sends a 0 by which rules would divide', () => {
  const packs = [
    { id: '30074', unlockprice: 7 },
    { id: '30255', unlockprice: 0 },
  ];
  // The row 30071 is missing here, so `startDiamonds` stays 12.5. The row 30074 changes
  // `roomShareEnergy` from 0 to 7. The 0 in row 30255 is skipped because `starsPerWorkshopPoint`
  // is a divisor, which therefore stays 9.
  ClientConfigManager.override(pbMsg.NsGameConfig.create({ packs }));
  const { startDiamonds, roomShareEnergy, starsPerWorkshopPoint } = tunables;
  expect([startDiamonds, roomShareEnergy, starsPerWorkshopPoint]).toEqual([12.5, 7, 9]);
  expect(tunableLists.clubGroups).toEqual(['1', '2']);
});

test('a table from the server replaces the whole table, however often it is sent', () => {
  const sent = pbMsg.NsGameConfig.decode(
    pbMsg.NsGameConfig.encode({ packs: [{ id: '30002', unlockprice: 3 }] }),
  );
  // The second round would fail if rows were added to the table instead of replacing it, or if the
  // first call used up the message.
  for (let times = 0; times < 2; times++) {
    ClientConfigManager.override(sent);
    expect(PackModel.modelsArray.map((row) => row.id)).toEqual(['30002']);
    expect(PackModel.getModelById('30071')).toBeUndefined();
    expect(PackModel.getModelById('30002')).toBe(PackModel.getModelByIndex(0));
    expect(GuideModel.getModelById('210001')?.display).toEqual([1, 16]);
    expect(PackArrayModel.modelsArray).toHaveLength(1);
  }
});

test('every table of the shipped file has a class', () => {
  expect(new Set(ManagerConfig.fields)).toEqual(new Set(Object.keys(new pbMsg.ClientConfig())));
  expect(ManagerConfig.fields.slice(0, 3)).toEqual(['packs', 'mergeItems', 'mainTasks']);
  expect(ManagerConfig.funcArray[0]).toBe(PackModel);
});

test('damaged tables are rejected, and the loaded tables stay', () => {
  // Without its last three bytes the message ends inside a row, so decoding must fail before any
  // table is replaced.
  const cut = pbMsg.ClientConfig.encode(shipped).slice(0, -3);
  expect(() => ClientConfigManager.loadBytes(cut)).toThrow();
  expect(PackModel.modelsArray).toHaveLength(3);
});
