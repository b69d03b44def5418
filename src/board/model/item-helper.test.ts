/*
 * Checks how items, chains and recipes are looked up by id, and which kinds of rows can become
 * items. The tables are shared by all tests, so they are filled anew before each one, and single
 * tests then replace rows or whole tables to set up their case. Ids that no table has are asked
 * for as well, and must give empty or false answers instead of errors.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useSmallTables } from '../../../tests/support/small-tables';
import { MenuRuleModel, SummerItemModel } from '../../config/models';
import { Logger } from '../../core/logger';
import { ItemType, MachineType } from './item-define';
import { ItemFactory } from './item-factory';
import { ItemHelper, ItemIconHelper } from './item-helper';
import { player } from './ports';

beforeEach(() => {
  useSmallTables();
  Logger.divert(() => {});
});
afterEach(() => Logger.divert());

test('an id that occurs in two tables belongs to the cup', () => {
  SummerItemModel.replaceModels([{ id: 'wood1', lv: 7, iconRes: 'item_ice_7' }]);
  expect(ItemHelper.itemConfigForId('wood1')?.lv).toBe(7);
  // 'item_ice_7' splits at the underscores into three parts, and the middle one is the folder.
  expect(ItemHelper.itemIconNameFor('wood1')).toBe('ice/item_ice_7');
  expect(ItemHelper.itemIconAtlasFor('wood1')).toBe('remote/-merge/summer/icon_merge_items');
  // With the cup's table empty, the search goes on to the main family, so the same id now gets the
  // atlas in `init`.
  SummerItemModel.replaceModels([]);
  expect(ItemHelper.itemIconAtlasFor('wood1')).toBe('remote/-merge/init/icon_merge_items');
  expect(ItemHelper.itemIconNameFor('nothing')).toBe('');
  expect(ItemIconHelper.itemInsideSpriteAtlasNameFrom('two_parts')).toBe('');
});

test('each kind of row creates an item, except those of events', () => {
  // A numeric enum also lists its names among its values, so the names are filtered out first.
  // What remains in `made` are the kinds for which `createItem` returned null.
  const made = Object.values(ItemType)
    .filter((type) => typeof type === 'number')
    .filter((isCreator) => {
      useSmallTables({ wood1: { isCreator } });
      return ItemFactory.createItem('wood1') === null;
    });
  expect(made).toEqual([ItemType.Activity]);
  expect(ItemFactory.createItem('nothing')).toBeNull();
});

test('questions about a chain can be asked with any of its items', () => {
  const known = ['wood1', 'wood2'];
  vi.spyOn(player, 'hasDiscovered').mockImplementation((id) => known.includes(id));
  // The player has discovered none of the trees, so each of them counts as the highest.
  expect(['wood1', 'wood2', 'wood3', 'tree1'].map(ItemHelper.isItemHighestLevel)).toEqual([
    false,
    true,
    false,
    true,
  ]);
  // 'wood2' counts because it is discovered itself; a discovered lower item does not help 'wood3'.
  expect(['wood2', 'wood3'].map(ItemHelper.isItemOrSameLineHigherItemUnlocked)).toEqual([
    true,
    false,
  ]);
  expect(['wood1', 'tree1', 'nothing'].map(ItemHelper.isItemLineAllSameType)).toEqual([
    true,
    false,
    false,
  ]);
});

test('a recipe is found by its ingredients in either order', () => {
  const rule = { menuList: 'pie', materialOne: 'egg', materialTwo: 'milk' };
  MenuRuleModel.replaceModels([{ id: '1', ...rule, cookTool: MachineType.OVEN }]);
  // The rule stores egg before milk, so this call matches only through the swapped comparison.
  expect(ItemHelper.menuConfig('milk', 'egg', MachineType.OVEN)?.menuList).toBe('pie');
  expect(ItemHelper.menuConfig('milk', 'egg', MachineType.JUICER)).toBeUndefined();
  // Both ingredients must match, so egg given twice does not fit a rule that also needs milk.
  expect(ItemHelper.menuConfig('egg', 'egg', MachineType.OVEN)).toBeUndefined();
  expect(['pie', 'egg'].map(ItemHelper.isItemOnMenu)).toEqual([true, false]);
});
