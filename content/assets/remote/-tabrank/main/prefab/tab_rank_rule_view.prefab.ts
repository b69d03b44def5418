/*
 * Lays out the window that explains the league: a grid of selectable grades above a scrolling list
 * of prizes. The grade cards are toggles under one ToggleGroup, and the prize row is attached as
 * an asset because the list itself is declared empty.
 */
import { GRADES } from '../../../../../../src/passcard/rank/league-rules';
import {
  card,
  label,
  node,
  prefab,
  ref,
  scrollArea,
  sentence,
  sprite,
  sunkenPanel,
  textPill,
  window,
  withAssets,
  withComponent,
} from '../../../../../kit';
import { LEAGUE, leagueBadgeFrame, prizePrefab } from '../../../../../kit/league';

const size = { width: 122, height: 148 };

/**
 * Places the grades in rows of five, 126 apart. Index 7 becomes `grade_8` at x = (2 - 2) * 126 = 0
 * and y = -77. There are only two rows, so an eleventh grade would land on top of the sixth. The
 * path in `ref` starts with the node's own name, so both must change together.
 */
const grade = (index: number) =>
  node(
    `grade_${index + 1}`,
    withComponent({ ...size, x: ((index % 5) - 2) * 126, y: index < 5 ? 77 : -77 }, 'Toggle', {
      checkMark: ref(`grade_${index + 1}/chosen`),
    }),
    card('chosen', { ...size, tint: 'grape', active: false }),
    sprite('badge', leagueBadgeFrame(`grade/${index + 1}`), { y: 18, width: 120, height: 120 }),
    label('name', { text: `league_grade_short_${index + 1}`, size: 25, y: -50 }),
  );

export const tabRankRuleView = withAssets(
  { prize: prizePrefab, prize_row: prefab(`${LEAGUE}/prefab/prize_row`) },
  window(
    'tab_rank_rule_view',
    {
      title: 'league_rule_title',
      role: 'grape',
      width: 690,
      height: 1060,
      view: { hideWhenClickMask: true },
    },
    node(
      'grades',
      { y: 316, components: [['ToggleGroup']] },
      ...Array.from({ length: GRADES }, (_, index) => grade(index)),
    ),
    textPill('own_grade', { role: 'jade', text: 'league_rule_own', x: -28, y: 62 }),
    label('zones', { size: 27, y: 130, width: 620 }),
    sunkenPanel(
      'well',
      { width: 634, height: 530, y: -166 },
      scrollArea('prizes', { width: 624, height: 506, gap: 8 }),
    ),
    sentence('note', { text: 'league_rule_note', look: 'soft', size: 24, y: -468, width: 620 }),
  ),
);
