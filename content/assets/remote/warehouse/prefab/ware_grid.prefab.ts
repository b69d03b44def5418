import { icon, label, node, plate, pressable, sprite } from '../../../../kit';

/**
 * A slot of the warehouse. It is empty, contains an item, or is locked. The next slot for sale
 * shows its price.
 */
export const warehouseSlot = sprite(
  'ware_grid',
  'cell/light',
  pressable({ width: 112, height: 112, deliberate: true }),
  node(
    'item',
    {},
    sprite('shade', 'shade', { y: -37, width: 78, height: 20 }),
    node('picture', { width: 90, height: 90, y: 2, components: [['Sprite']] }),
  ),
  node(
    'lock',
    {},
    sprite('dark', 'cell/dark', { width: 112, height: 112 }),
    sprite('padlock', 'icon/locked', { width: 48, height: 48, y: 8 }),
  ),
  plate(
    'price',
    'pill/honey',
    { y: -36, width: 92, height: 36 },
    icon('gem', 'gem-stone', 30, { x: -22 }),
    label('price_label', { key: 'sell_price', size: 25, look: 'honey', x: 14, width: 46 }),
  ),
);
