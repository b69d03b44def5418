/*
 * Builds the window in which a player picks one of ten groups. Each emblem becomes a toggle in a
 * grid of two columns, and the ToggleGroup on the grid ties the toggles together. The title takes
 * its colour role from the event.
 */
import {
  button,
  card,
  grid,
  icon,
  label,
  node,
  ref,
  sentence,
  sprite,
  textPill,
  titleRibbon,
  window,
  withComponent,
} from '../../../../kit';
import { rankEventVariants } from '../../../../kit/event-rank';

const HEIGHT = 860;
/**
 * Five rows of 96 leave 56 of the grid's 536 for four gaps of 14; two columns of 280 leave 14 of
 * 574.
 */
const SIZE = { width: 280, height: 96 };
const hidden = { active: false } as const;

/** An icon for each group, so that players don't have to choose between mere numbers. */
const emblems =
  'sunflower tulip four-leaf-clover cherry-blossom maple-leaf mushroom strawberry lemon grapes peach';

/**
 * The order of the emblems fixes which group gets which picture.
 */
const entry = (emblem: string, index: number) => {
  // The prefix keeps its zero for the tenth entry too, so names run from group01 to group09 and
  // then group010. Code that looks up a group must build the name the same way.
  const name = `group0${index + 1}`;
  return node(
    name,
    withComponent(SIZE, 'Toggle', { checkMark: ref(`${name}/on`), emptyMark: ref(`${name}/off`) }),
    card('off', SIZE),
    card(
      'on',
      { ...SIZE, tint: 'mint', ...hidden },
      sprite('tick', 'badge/tick', { x: 104, y: 4 }),
    ),
    icon('emblem', emblem, 60, { x: -90, y: 4 }),
    label('group_name', { string: '1', size: 31, x: 8, y: 4, width: 130 }),
    textPill('current', { text: 'event_rank_group_current', x: 100, y: 4, ...hidden }),
  );
};

export const rankGroupChoiceView = window(
  'slt_group_view',
  { height: HEIGHT, view: { destroyWhenClose: true } },
  rankEventVariants(({ role }) => [
    titleRibbon('ribbon', { text: 'event_rank_change', role, y: HEIGHT / 2 - 4 }),
  ]),
  sentence('note', { text: 'event_rank_group_note', look: 'soft', width: 560, y: 326 }),
  grid(
    'selectNode',
    { columns: 2, width: 574, height: 536, y: 14, components: [['ToggleGroup']] },
    ...emblems.split(' ').map(entry),
  ),
  button('go_btn', { text: 'event_rank_group_go', y: -334 }),
);
