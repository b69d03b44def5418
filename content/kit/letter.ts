import type { NodeData } from '../../src/engine/assets/format';
import type { NpcId } from '../art/npc';
import type { RoleName } from '../art/palette';
import { stillNpc, wallColorBehind } from './lane';
import { scrollArea } from './list';
import { node, type Place, prefab, withAssets, withComponent } from './node';
import { card } from './parts';
import { icon, plate, sprite } from './picture';
import { label, prose, type Words } from './text';
import { sunkenPanel } from './window';

export interface BannerOptions extends Words {
  readonly role: RoleName;
  readonly npcs: readonly NpcId[];
  /** Name of the icon on the counter. */
  readonly prop: string;
  readonly width: number;
  readonly y: number;
}

const BANNER_HEIGHT = 200;

/**
 * NPCs behind a counter who greet the player, across the top of a window. `startGreeting` animates
 * them.
 */
export function greetingBanner({ role, npcs, prop, width, y, ...words }: BannerOptions): NodeData {
  const left = -width / 2;
  const foot = -BANNER_HEIGHT / 2;
  const crowd = 190 + (npcs.length - 1) * 76;
  const bubble = width - crowd - 22;
  return node(
    'banner',
    { y, width, height: BANNER_HEIGHT },
    plate('wall', 'card/white', {
      width,
      height: BANNER_HEIGHT,
      color: wallColorBehind(role, ...npcs),
    }),
    sprite('light', 'glow', { x: left + crowd / 2, width: crowd + 40, height: 210, opacity: 200 }),
    ...npcs.map((id, index) => stillNpc(id, id, { x: left + 84 + index * 80, y: 8 })),
    plate('counter', `button/${role}-62`, {
      y: foot + 6,
      width: width + 12,
      height: 62,
      scaleY: 0.6,
    }),
    icon('prop', prop, 72, { x: left + crowd - 26, y: foot + 46, angle: -8 }),
    plate(
      'speech',
      'speech/bubble',
      { x: left + crowd + bubble / 2, y: 14, width: bubble, height: 116 },
      label('greeting', { ...words, lines: 2, width: bubble - 36, y: 2 }),
    ),
  );
}

/** The sheet on which a `LetterView` writes. Long texts and many rewards can be scrolled. */
export function letter(
  place: Place & { readonly width: number; readonly height: number },
): NodeData {
  const { width, height } = place;
  const inner = width - 64;
  const snug = { type: 'vertical', resize: true };
  return card(
    'letter',
    place,
    label('title', { size: 36, width: inner - 120, y: height / 2 - 48 }),
    plate('rule', 'line', { width: inner, y: height / 2 - 88 }),
    scrollArea(
      'scroll',
      { width: inner, height: height - 128, y: -38 },
      node(
        'content_text_container',
        withComponent({ width: inner }, 'Layout', snug),
        node('content_text', withComponent({ width: inner }, 'Label', { ...prose, wrap: true })),
      ),
      sunkenPanel(
        'rewards_bg',
        withComponent({ width: inner }, 'Layout', {
          ...snug,
          spacingY: 6,
          paddingTop: 12,
          paddingBottom: 18,
        }),
        label('rewards_title', { text: 'mail_gifts', size: 25, look: 'soft' }),
        node(
          'rewards_node',
          withComponent({ width: inner }, 'Layout', {
            type: 'grid',
            columns: 3,
            spacingX: 14,
            spacingY: 14,
            resize: true,
          }),
        ),
      ),
    ),
  );
}

/** Adds the prefab of a reward to a view whose code calls `showRewardTiles`. */
export const withRewardPrefab = (view: NodeData): NodeData =>
  withAssets({ prop_view: prefab('remote/-views/mail/prop_view') }, view);
