import { banner, button, list, sentence, well, window, withProps } from '../../../../kit';

export const inviteView = withProps(
  window(
    'invite_view',
    {
      title: 'invite_title',
      role: 'sky',
      width: 690,
      height: 930,
      view: { destroyWhenClose: true },
    },
    banner({
      role: 'sky',
      npcs: ['npc2', 'npc1'],
      prop: 'love-letter',
      text: 'invite_host',
      width: 622,
      y: 295,
    }),
    well('well', { width: 634, height: 424, y: -50 }),
    list('list', 'remote/-views/invite/invite_row', { width: 622, height: 400, y: -52 }),
    sentence('note', { text: 'invite_note', look: 'soft', width: 600, y: -290 }),
    button('invite_btn', { text: 'invite_go', role: 'sky', icon: 'link', width: 320, y: -370 }),
  ),
);
