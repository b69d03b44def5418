import { node } from '../../../../kit';

/** Plays when a resource reaches its counter. */
export const resourceHitAnimation = node(
  'res_hit_animation',
  {},
  node('BurstFX', {
    components: [
      ['Skeleton', { data: { $asset: 'gameassets/-views/main/burst', type: 'skeleton' } }],
    ],
  }),
);
