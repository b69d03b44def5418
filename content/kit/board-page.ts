/*
 * Builds the full-screen root node that board pages share, with a backdrop and an empty 'bg' node.
 * Callers supply the backdrop and may pass view options and assets. Both are spread after the
 * defaults, so an entry with the same name, such as 'game_board', replaces the default and a new
 * name is added.
 */
import type { NodeData, PropValue } from '../../src/engine/assets/format';
import { full, node, prefab } from './node';
import { tabPage } from './page';
import { sprite } from './picture';

type Props = Readonly<Record<string, PropValue>>;

/**
 * The page of a board. Its parts are separate prefabs, which code places to suit the screen's
 * shape.
 */
export const boardPage = (
  backdrop: string,
  { view, assets }: { readonly view?: Props; readonly assets?: Props } = {},
): NodeData =>
  node(
    'board_view',
    {
      pin: full,
      components: [
        ['TouchBlocker'],
        ['ViewOptions', { ...tabPage, ...view }],
        [
          'AssetHolder',
          {
            assets: {
              task_view: prefab('gameassets/-views/task-3/task_view'),
              board_bottom_view: prefab('gameassets/-views/boardpage/board_bottom_view'),
              game_board: prefab('gameassets/-views/board-2/game_board'),
              ...assets,
            },
          },
        ],
      ],
    },
    sprite('backdrop', backdrop, { width: 900, height: 1760, components: [['Backdrop']] }),
    node('bg'),
  );
