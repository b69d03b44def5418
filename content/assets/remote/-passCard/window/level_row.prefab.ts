import { colors, roles } from '../../../../art/palette';
import {
  card,
  icon,
  label,
  mark,
  node,
  plate,
  prefab,
  pressable,
  sprite,
  withAssets,
} from '../../../../kit';
import { passAsset } from '../../../../kit/pass';

const HEIGHT = 145;
const size = { width: 174, height: 128 };
/** From badge to badge: it must not reach over that of the next row. */
const way = { anchorY: 1, width: 16, height: HEIGHT - 62 };

const cell = (name: string, x: number) =>
  withAssets(
    { rewardImg: prefab(passAsset('reward_icon')) },
    card(
      name,
      pressable({ x, ...size }),
      card('ready', { ...size, tint: 'mint' }),
      sprite('lightSprite', 'rays', { y: 6, width: 170, height: 170, color: '#FFFFFF' }),
      node('reward', { y: 8, width: 164, height: 100 }),
      plate('mask', 'card/veil', { ...size }),
      mark('claim', { role: 'jade', text: 'pass_claim', width: 92, y: -56, scale: 1.15 }),
      sprite('lock', 'badge/lock', { x: 70, y: 48 }),
      sprite('done', 'badge/tick', { x: 66, y: 44, scale: 1.2 }),
      sprite('vfx', 'effect/ring', {
        width: 150,
        height: 150,
        color: roles.honey.light,
        active: false,
      }),
    ),
  );

/** One level: the free reward, the level on its way to the next one, and the two paid rewards. */
export const levelRow = node(
  'level_row',
  { width: 650, height: HEIGHT },
  sprite('light', 'plain', { width: 650, height: HEIGHT, color: roles.honey.light, opacity: 170 }),
  cell('normal', -228),
  cell('middle', 46),
  cell('high', 230),
  sprite(
    'way',
    'plain',
    { ...way, x: -92, y: -29, color: colors.crust },
    sprite('progress', 'plain', { ...way, color: roles.sky.base }),
  ),
  sprite(
    'doing',
    'round/mute',
    { x: -92, width: 62, height: 62 },
    label('ahead_label', { size: 29, look: 'mute', y: 3 }),
  ),
  sprite('reached', 'level', { x: -92 }, label('level_label', { size: 32, look: 'sky', y: 2 })),
  node(
    'unlock_btn',
    pressable({ x: -92, width: 96, height: 136 }),
    plate('pill', 'pill/honey', { y: -46, width: 92, height: 30 }),
    icon('gem', 'gem-stone', 30, { x: -28, y: -46 }),
    label('label', { text: 'pass_unlock', size: 22, look: 'honey', x: 14, y: -46 }),
  ),
);
