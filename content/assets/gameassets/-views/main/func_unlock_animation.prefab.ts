import { node } from '../../../../kit';

/** Plays when a new tab opens. */
export const featureUnlockAnimation = node('func_unlock_animation', {
  components: [
    ['Skeleton', { data: { $asset: 'gameassets/-views/main/burst', type: 'skeleton' } }],
  ],
});
