/*
 * Collects the candy event's scene picture and its plain windows, which kit functions build from
 * one shared look and a few text keys. The windows differ only in their options, so a change to
 * the look reaches all five.
 */
import { candyScene } from '../../../art/candy';
import { eventAnnouncementWindow, eventPacksWindow, ruleWindow } from '../../../kit';
import { candyLook as look } from '../../../kit/candy';

/**
 * Each prefab key repeats the name that is passed to its window function, so both have to be
 * renamed together. A step of the rules is an icon, a heading key and a note key, in that order.
 */
export const posters = {
  'scene.picture': candyScene,
  'candy_enter_panel_view.prefab': eventAnnouncementWindow('candy_enter_panel_view', look, {
    title: 'candy_title',
    message: 'candy_enter',
    note: 'candy_enter_note',
  }),
  'candy_over_panel_view.prefab': eventAnnouncementWindow('candy_over_panel_view', look, {
    title: 'candy_over_title',
    button: 'candy_over_ok',
  }),
  'candy_final_reward_view.prefab': eventAnnouncementWindow('candy_final_reward_view', look, {
    title: 'candy_final_title',
    message: 'candy_final',
    note: 'candy_final_note',
    button: 'candy_claim',
    hasRewards: true,
  }),
  'candy_match_rule_view.prefab': ruleWindow('candy_match_rule_view', look, {
    title: 'candy_title',
    button: 'pass_understood',
    steps: [
      ['candy', 'candy_rule_1', 'candy_rule_note_1'],
      ['running-shoe', 'candy_rule_2', 'candy_rule_note_2'],
      ['triangular-flag', 'candy_rule_3', 'candy_rule_note_3'],
      ['castle', 'candy_rule_4', 'candy_rule_note_4'],
    ],
  }),
  'candy_gift_pack_view.prefab': eventPacksWindow('candy_gift_pack_view', look, {
    title: 'candy_pack',
  }),
};
