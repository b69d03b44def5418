import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, iconOnDisc, node, prefab, sprite } from '../../../../kit';

/** Wider than every screen; whole pictures, so that both sides are alike. */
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

/** Lies above all pages and is empty, but for the moments in which something passes over them. */
export const animationView = node(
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
