import type { NodeData } from '../../../../../src/engine/assets/format';
import type { NpcId } from '../../../../art/npc';
import type { RoleName } from '../../../../art/palette';
import {
  chest,
  icon,
  label,
  node,
  offerParts,
  offerSceneY,
  offerStage,
  sceneProp,
  sprite,
  stillNpc,
  window,
} from '../../../../kit';

const HEIGHT = 820;

/**
 * Background of a gift pack: an NPC presents the picture in the middle, and the goods float around
 * it.
 */
const scene = (name: string, role: RoleName, seller: NpcId, hero: NodeData, goods: string[]) =>
  offerStage(
    name,
    { role, ...(name !== 'party' && { active: false }) },
    stillNpc('seller', seller, { x: -226, y: -28, scale: 1.45 }),
    hero,
    sceneProp(goods[0] ?? '', 96, 200, -56, -12),
    sceneProp(goods[1] ?? '', 72, 268, 28, 10),
    sceneProp(goods[2] ?? '', 62, 160, 56, -8),
  );

const hero = (picture: string) =>
  icon('hero', `remote/-views/giftpack/heroes#${picture}`, 216, { y: -14 });
const treasure = (role: 'sky' | 'rose') => chest('hero', { role, y: -16, scale: 0.86 });

/**
 * The window for gift packs. Each row of the table `gifts` chooses one of these scenes in its
 * column `pagetitle`.
 */
export const giftPackView = window(
  'gift_pack_view',
  { title: 'gift_starter', titleWidth: 400, width: 690, height: HEIGHT },
  node(
    'scenes',
    { y: offerSceneY(HEIGHT) },
    scene('party', 'rose', 'npc5', hero('wrapped-gift'), ['party-popper', 'balloon', 'star']),
    scene('level', 'grape', 'npc2', treasure('rose'), ['gem-stone', 'high-voltage', 'star']),
    scene('energy', 'sky', 'npc3', hero('high-voltage'), [
      'teacup-without-handle',
      'dango',
      'star',
    ]),
    scene('diamond', 'jade', 'npc7', treasure('sky'), ['gem-stone', 'gem-stone', 'gem-stone']),
    scene('basket', 'honey', 'npc4', hero('basket'), ['croissant', 'gem-stone', 'high-voltage']),
  ),
  node(
    'gift_box_item',
    {},
    ...offerParts(),
    sprite(
      'dis_node',
      'round/rose',
      { x: 196, y: -232, angle: -12, width: 96, height: 96 },
      label('dis_label', { size: 34, look: 'rose', y: 4, width: 80 }),
    ),
  ),
);
