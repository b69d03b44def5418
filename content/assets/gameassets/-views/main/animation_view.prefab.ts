import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, iconOnDisc, node, prefab, sprite } from '../../../../kit';

/**
 * Width of the curtain. It is wider than every screen, and a multiple of the pattern's width, so
 * that the left and right edges look alike.
 */
const width = 188 * 23;
const height = 1880;

const cloth = (name: string, picture: string, place: { y: number; height: number }) =>
  sprite(name, `gameassets/-views/main/${picture}`, {
    width,
    ...place,
  });

const tiled = (data: ReturnType<typeof cloth>) => ({
  ...data,
  components: data.components?.map(([type, props]) => [type, { ...props, type: 'tiled' }] as const),
});

/**
 * The top layer, above all pages. It is empty except while the curtain or another animation covers
 * them.
 */
export const topAnimationLayer = node(
  'animation_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Top, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
      [
        'AssetHolder',
        { assets: { res_hit_animation: prefab('gameassets/-views/main/res_hit_animation') } },
      ],
    ],
  },
  node('res_hit_anims', { pin: full }),
  node('mask', { pin: full, active: false, components: [['TouchBlocker']] }),
  node(
    'curtain',
    { width, height, active: false },
    tiled(cloth('hem', 'curtain_hem', { y: -height / 2 - 34, height: 72 })),
    tiled(cloth('cloth', 'curtain', { y: 0, height })),
    iconOnDisc('emblem', 'house-with-garden', { scale: 1.3 }),
  ),
);
