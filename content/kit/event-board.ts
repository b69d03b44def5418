import { ViewAnimation, ViewLayer } from '../../src/core/framework-enum';
import type { NodeData } from '../../src/engine/assets/format';
import { type RoleName, roles } from '../art/palette';
import { pressable } from './button';
import { sunburst } from './celebration';
import { full, node, type Place } from './node';
import { progressBar } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';
import { titleRibbon } from './window';

export interface BannerOptions {
  readonly role: RoleName;
  readonly picture: string;
  /** Keys of the texts in the language table. */
  readonly title: string;
  readonly note: string;
  /** Pictures that rise across the whole screen behind the banner. */
  readonly flock?: readonly string[];
  /**
   * Whether the banner has a label for an amount, on top of the picture. Code writes the amount.
   */
  readonly hasAmount?: boolean;
}

const flockOf = (pictures: readonly string[]): NodeData =>
  node(
    'flock',
    {},
    ...Array.from({ length: 16 }, (_, index) =>
      icon('flyer', pictures[index % pictures.length] ?? '', 72 + ((index * 29) % 56), {
        y: -1000,
        angle: ((index * 37) % 30) - 15,
      }),
    ),
  );

/** Background of a banner. It is as large as the panel below the board, which the banner covers. */
export const bannerPlate = (): NodeData =>
  plate('plate', 'window/plain', { width: 528, height: 140 });

/**
 * A short announcement in the panel below the board. It leaves the cells free, so that the player
 * can continue to merge.
 */
export const briefBannerBelowBoard = (name: string, options: BannerOptions): NodeData => {
  const { role, picture, title, note, flock, hasAmount } = options;
  const words = { x: 62, width: 360 };
  return node(
    name,
    {},
    ...(flock ? [flockOf(flock)] : []),
    bannerPlate(),
    sprite('glow', 'glow', { x: -188, y: 8, width: 200, height: 200, color: roles[role].light }),
    icon('picture', picture, 132, { x: -188, y: 12, angle: 8 }),
    label('title', { ...words, text: title, size: 44, look: role, y: 30 }),
    label('note', { ...words, text: note, size: 27, y: -24 }),
    ...(hasAmount ? [label('amount', { size: 44, look: 'honey', x: -156, y: -34 })] : []),
  );
};

const options = { viewAnimation: ViewAnimation.Default, destroyWhenClose: true, destroyDelay: 30 };

/** Banners for an `EventBannerView`. They let every touch through and lie below all windows. */
export const bannerView = (name: string, ...banners: NodeData[]): NodeData =>
  node(
    name,
    {
      pin: full,
      components: [['ViewOptions', { ...options, viewLayer: ViewLayer.Content, showMask: false }]],
    },
    node('banners', {}, ...banners),
  );

/**
 * The screen of an `EventBannerView`: one large picture that covers the dimmed screen until the
 * player taps.
 */
export const fullScreenBannerView = (
  name: string,
  bannerName: string,
  { role, picture, title, note }: BannerOptions,
): NodeData =>
  node(
    name,
    { pin: full, components: [['ViewOptions', { ...options, maskOpacity: 204 }]] },
    node(
      'banners',
      {},
      node(
        bannerName,
        {},
        ...sunburst(60),
        node('scene', {}, icon('prop', picture, 400, { y: 40 })),
        titleRibbon('ribbon', { text: title, role, width: 400, y: 350 }),
        label('note', { text: note, size: 33, look: 'number', lines: 2, y: -240, width: 600 }),
      ),
    ),
    node(
      'close_btn',
      pressable({ pin: full }),
      label('go_on', { text: 'pass_tap', size: 29, look: 'pale', y: -400 }),
    ),
  );

/**
 * The picture on the corner of an item that carries event points, such as a butterfly.
 * `PayloadIcon` shows it. Rare kinds have a larger picture and a burning fuse.
 */
export const payloadIcon = (
  name: string,
  plain: string,
  rare: string,
  { size, ...corner }: Place & { size: number },
  ...more: NodeData[]
): NodeData =>
  node(
    name,
    {},
    node('plain', corner, icon('figure', plain, size)),
    node(
      'rare',
      { active: false },
      sprite('light', 'glow', { ...corner, width: 130, height: 130, color: '#FFE27A' }),
      node('corner', corner, icon('figure', rare, 76)),
      progressBar('fuse', { role: 'honey', width: 170, progress: 1, y: -41, scale: 0.42 }),
    ),
    ...more,
  );
