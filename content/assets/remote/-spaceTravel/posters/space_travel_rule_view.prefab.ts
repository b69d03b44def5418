/*
 * Explains the space event in three steps. Each step lists its icon, its text and the note for it,
 * in this order.
 */
import { ruleWindow } from '../../../../kit';
import { spaceLook } from '../../../../kit/space';

export const spaceTravelRuleView = ruleWindow('space_travel_rule_view', spaceLook, {
  title: 'space_title',
  steps: [
    ['flying-saucer', 'space_rule_join', 'space_rule_join_note'],
    ['rocket', 'space_rule_merge', 'space_rule_merge_note'],
    ['1st-place-medal', 'space_rule_win', 'space_rule_win_note'],
  ],
});
