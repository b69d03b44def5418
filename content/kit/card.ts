import type { NodeData } from '../../src/engine/assets/format';
import { cardSize } from '../art/cards/frames';
import { row } from './list';
import { node, type Place, withAssets } from './node';
import { icon, plate, sprite } from './picture';
import { label, type Writing } from './text';

const CONTENT = 'remote/-card/singlecard/card_content';

/** The atlas of card frames, for prefabs whose code chooses a frame. */
export const cardContent = { card_content: { $asset: CONTENT, type: 'atlas' } } as const;
export const cardFrame = (name: string): string => `${CONTENT}#${name}`;

/** A node for a picture that code loads. */
export const emptySprite = (name: string, place: Place): NodeData =>
  node(name, { ...place, components: [['Sprite'], ...(place.components ?? [])] });

export const newTag = (name: string, place: Place): NodeData =>
  plate(
    name,
    'pill/rose',
    { width: 56, height: 30, scale: 1.15, ...place },
    label('new', { text: 'card_new', size: 22, look: 'rose', y: 1 }),
  );

/**
 * Below this scale, two lines on the name plate would be too small to read. The card's number then
 * moves onto the picture.
 */
const SMALL = 0.9;

function caption({ scale = 1 }: Place): NodeData[] {
  const seenAs = (size: number) => Math.min(38, Math.round(size / scale));
  const [name, index]: [Writing, Writing] =
    scale < SMALL
      ? [
          { size: seenAs(24), y: -98 },
          { size: seenAs(20), look: 'number', anchorX: 0, x: -84, y: 92 },
        ]
      : [{ y: -89 }, { size: 20, look: 'soft', y: -116 }];
  return [
    label('card_name', { key: 'tab_card', width: 166, ...name }),
    label('card_index', { string: '1:1', ...index }),
  ];
}

/** A card of the collection, 202 × 294. A `SingleCardView` fills it. */
export const cardFace = (name: string, place: Place = {}): NodeData =>
  withAssets(
    cardContent,
    node(
      name,
      { ...cardSize, ...place },
      sprite('card_bg', cardFrame('card_bg_0')),
      emptySprite('card_icon', { width: 178, height: 196, y: 37 }),
      sprite('card_trim', cardFrame('card_trim_1'), { active: false }),
      sprite('card_bottom', cardFrame('card_bottom_1_1'), { y: -99 }),
      sprite('card_bottom_cover', cardFrame('card_bottom_cover_1'), { y: -99, active: false }),
      row(
        'moon_container',
        { y: 127, gap: -3 },
        ...[1, 2, 3, 4, 5].map((level) => sprite(`moon_${level}`, cardFrame('moon_real'))),
      ),
      sprite('twinkle', cardFrame('twinkle'), { active: false }),
      icon('tag_match', 'cherry-blossom', 34, { x: -76, y: -56 }),
      ...caption(place),
      newTag('new_tag', { x: 72, y: 96 }),
      plate(
        'tag_count',
        'pill/sky',
        { width: 58, height: 30, x: 66, y: -52 },
        label('card_count', { string: '×1', size: 22, look: 'sky', y: 1, width: 50 }),
      ),
    ),
  );
