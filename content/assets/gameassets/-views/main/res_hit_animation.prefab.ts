import { node } from '../../../../kit';

/** A resource has arrived where it is counted. */
export const resHit = node(
  'res_hit_animation',
  {},
  node('BurstFX', {
    components: [
      ['Skeleton', { data: { $asset: 'gameassets/-views/main/burst', type: 'skeleton' } }],
    ],
  }),
);
