import { node, sprite } from '../../../../kit';

/** Over a thing that is fixed: cloth while nobody knows it, ivy once it can be seen. */
export const gameBoardCover = node(
  'game_board_cover',
  { width: 99, height: 99 },
  sprite('box', 'cell/covered', { active: false }),
  sprite('vine', 'cell/sealed-0', { active: false }),
);
