/*
 * Assembles the store page: four scrolling lists, the tabs that go with them, and notes that start
 * inactive. The layout is built first as plain node data. Then withDots walks through it and adds
 * red dots to some tabs, and withAssets attaches the atlas and the prefabs for the lists, whose
 * content starts empty.
 */
import { ViewAnimation } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import {
  badge,
  full,
  icon,
  iconOnDisc,
  label,
  node,
  page,
  plate,
  prefab,
  sentence,
  tabs,
  withAssets,
} from '../../../../kit';
import { STORE, storeAtlas } from '../../../../kit/store';

/**
 * The scrolling list of one tab. It is slightly wider than its banners and cards, because their
 * shadows and tags extend beyond them.
 */
const shelf = (name: string): NodeData =>
  node(
    name,
    { pin: full, components: [['ScrollView', { underBar: true }]] },
    node(
      'view',
      { pin: full, components: [['Mask']] },
      node('content', {
        anchorY: 1,
        width: 694,
        components: [
          [
            'Layout',
            { type: 'vertical', spacingY: 18, paddingTop: 10, paddingBottom: 48, resize: true },
          ],
        ],
      }),
    ),
  );

/**
 * The four shelves fill the same area and all start active, so the layout itself doesn't select a
 * tab. Their names end like those of the tabs, for example page_gifts and tab_gifts.
 */
const view = page(
  'store_view',
  // The window doesn't dim the status bar, because players pay with the resources there.
  { title: 'store_title', view: { viewAnimation: ViewAnimation.DownUpSlide, maskOpacity: 0 } },
  node(
    'coins_note',
    { pin: { top: 850, centerX: 0 }, active: false },
    iconOnDisc('halo', 'coin'),
    sentence('coins_text', { text: 'store_coins_note', size: 27, look: 'soft', y: -128 }),
  ),
  node(
    'pages',
    { pin: { top: 104, right: -20, bottom: 0, left: -20 } },
    ...['goods', 'cards', 'gifts', 'coins'].map((name) => shelf(`page_${name}`)),
  ),
  tabs(
    'tabs',
    { width: 694, pin: { top: 18 } },
    { name: 'tab_goods', text: 'store_tab_goods', icon: 'basket' },
    { name: 'tab_cards', text: 'store_tab_cards', icon: 'crown' },
    { name: 'tab_gifts', text: 'store_tab_gifts', icon: 'wrapped-gift' },
    { name: 'tab_coins', text: 'store_tab_coins', icon: 'coin' },
  ),
  node(
    'no_gifts',
    { y: 120, active: false },
    iconOnDisc('halo', 'wrapped-gift', { y: 130 }),
    label('no_gifts_text', { text: 'store_no_gifts', size: 33 }),
    sentence('no_gifts_note', { text: 'store_no_gifts_note', look: 'soft', y: -52 }),
  ),
  plate(
    'purse',
    'pill/dark',
    { width: 150, height: 48, pin: { top: 120, centerX: 10 }, active: false },
    icon('purse_icon', 'coin', 54, { x: -66 }),
    label('purse_count', { string: '0', size: 31, look: 'number', x: 14, width: 100 }),
  ),
);

/**
 * The keys are node names from the tabs above. If a tab is renamed there but not here, it loses
 * its dot without an error.
 */
const dots: Readonly<Record<string, readonly RedDotType[]>> = {
  tab_goods: [RedDotType.StoreFree, RedDotType.storeEnergyReward],
  tab_gifts: [RedDotType.GiftBoxs],
};

/**
 * Returns a copy of the tree and leaves the original as it is. The search goes down from the root
 * until it finds a name listed in dots.
 */
function withDots(part: NodeData): NodeData {
  const types = dots[part.name];
  // A node without children keeps undefined here, because the optional call skips the map.
  if (!types) return { ...part, children: part.children?.map(withDots) };
  const dot = badge('red_dot', { x: 72, y: 32, components: [['RedDot', { types: [...types] }]] });
  // The dot goes last, so that it is drawn over the tab's other children. The search stops here:
  // nodes inside a matched tab don't get dots of their own.
  return { ...part, children: [...(part.children ?? []), dot] };
}

/**
 * Each prefab is registered under its bare file name, so good_card leads to the path of good_card
 * in the store folder.
 */
const assets = {
  store: storeAtlas,
  ...Object.fromEntries(
    ['offer_banner', 'store_section', 'good_card'].map((name) => [
      name,
      prefab(`${STORE}/${name}`),
    ]),
  ),
};

export const storeView = withAssets(assets, withDots(view));
