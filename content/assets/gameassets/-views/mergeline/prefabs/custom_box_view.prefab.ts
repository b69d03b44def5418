import { button, label, prefab, row, sentence, window, withAssets } from '../../../../../kit';

const view = window(
  'custom_box_view',
  { title: 'choice_title', height: 560 },
  row('choices', { gap: 34, y: 118 }),
  label('about_name', { key: '', size: 33, y: 4 }),
  sentence('about', { key: '', look: 'soft', width: 540, y: -44 }),
  button('take_btn', { text: 'choice_take', width: 300, y: -170, deliberate: true }),
);

/** Lets the player choose one of the items in a choice box. */
export const choiceBoxView = withAssets(
  { merge_line_item: prefab('gameassets/-views/mergeline/prefabs/merge_line_item') },
  view,
);
