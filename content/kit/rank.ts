import type { NodeData } from '../../src/engine/assets/format';
import { roles } from '../art/palette';
import { button } from './button';
import { list } from './list';
import { full, node, type Place, prefab, withAssets, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label } from './text';
import { iconOnDisc } from './window';

const ROWS = 'remote/-rank/ranklist';

const notice = (name: string, picture: string, text: string, ...more: NodeData[]): NodeData =>
  node(
    name,
    { active: false },
    iconOnDisc('notice_halo', picture, { y: 96 }),
    label('notice_text', { text, size: 31, look: 'soft', y: -32 }),
    ...more,
  );

/**
 * A place at the edge of the list, where the player's own row stays visible when it would be
 * scrolled out of sight. A rim separates it from the rows that pass below it.
 */
const ownPlace = (name: string, width: number, pin: Place['pin']): NodeData =>
  node(
    name,
    { height: 112, pin, active: false },
    plate('rim', 'card/white', { width: width - 12, height: 124, color: roles.jade.base }),
  );

/**
 * The list of a ranking, for a `RankList`. Its rows are 24 narrower than the list, which leaves
 * room for their shadows. The nodes in `more` lie over the rows.
 */
export function rankList(
  name: string,
  place: Place & { readonly width: number; readonly height: number },
  ...more: NodeData[]
): NodeData {
  const { width, height } = place;
  return withAssets(
    { rank_item: prefab(`${ROWS}/rank_item`), rank_prize: prefab(`${ROWS}/rank_prize`) },
    node(
      name,
      place,
      list('rank_rows', `${ROWS}/rank_item`, { width, height, gap: 10, pin: full }),
      ownPlace('rank_item_myself_up', width, { top: 0 }),
      ownPlace('rank_item_myself_down', width, { bottom: 0 }),
      notice('rank_empty', 'seedling', 'rank_list_empty'),
      notice(
        'rank_offline',
        'satellite-antenna',
        'rank_list_offline',
        button('rank_retry_btn', { role: 'sky', text: 'rank_list_retry', height: 74, y: -116 }),
      ),
      sprite(
        'rank_loading',
        'disc',
        { width: 112, height: 112, active: false },
        icon('rank_hourglass', 'hourglass-not-done', 72),
      ),
      plate(
        'rank_prizes',
        'card/honey',
        withComponent({ width: 400, height: 124, anchorX: 1, active: false }, 'TapObserver'),
        node('rank_prize_line', { height: 92, y: 4 }),
      ),
      ...more,
    ),
  );
}
