import { node } from '../../../../kit';

/** Plays one of the effects in `game_board_effects.skeleton.ts`. */
export const gameBoardEffect = node('game_board_effect', {
  components: [
    [
      'Skeleton',
      { data: { $asset: 'gameassets/-views/board-2/game_board_effects', type: 'skeleton' } },
    ],
  ],
});
