import { node } from '../../../../kit';

/** A tab opens. */
export const unlock = node('func_unlock_animation', {
  components: [
    ['Skeleton', { data: { $asset: 'gameassets/-views/main/burst', type: 'skeleton' } }],
  ],
});
