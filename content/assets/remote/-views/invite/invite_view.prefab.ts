/*
 * Lays out the invite window as a banner above a sunken well, with two pages that take turns in
 * the same place. `friends_page` starts active and `club_page` inactive, and both build their list
 * from the same row prefab. The tabs start inactive as well, so a freshly built window shows the
 * friends page.
 */
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import {
  badge,
  button,
  greetingBanner,
  list,
  node,
  sentence,
  sunkenPanel,
  tabs,
  window,
  withRewardPrefab,
} from '../../../../kit';

const ROW = 'remote/-views/invite/invite_row';
/**
 * Both lists use this place. It spans y -252 to 148, inside the well, which spans -262 to 162, so
 * a taller list would run over the well's edge.
 */
const listPlace = { width: 622, height: 400, y: -52 };
const notePlace = { look: 'soft', width: 600, y: -290 } as const;
const buttonPlace = { role: 'sky', width: 320, y: -370 } as const;

export const inviteView = withRewardPrefab(
  window(
    'invite_view',
    {
      titleKey: 'invite_title',
      role: 'sky',
      width: 690,
      height: 930,
      view: { destroyWhenClose: true },
    },
    greetingBanner({
      role: 'sky',
      npcs: ['npc2', 'npc1'],
      prop: 'love-letter',
      text: 'invite_host',
      width: 622,
      y: 295,
    }),
    sunkenPanel('well', { width: 634, height: 424, y: -50 }),
    node(
      'friends_page',
      {},
      list('list', ROW, listPlace),
      sentence('note', { text: 'invite_note', ...notePlace }),
      button('invite_btn', { text: 'invite_go', icon: 'link', ...buttonPlace }),
    ),
    node(
      'club_page',
      { active: false },
      list('club_list', ROW, listPlace),
      sentence('club_note', { text: 'club_note', ...notePlace }),
      button('club_btn', { text: 'club_go', icon: 'speech-balloon', ...buttonPlace }),
    ),
    tabs(
      'tabs',
      { width: 520, y: -522, active: false },
      { name: 'tab_friends', text: 'invite_title', icon: 'love-letter' },
      { name: 'tab_club', text: 'club_tab', icon: 'speech-balloon' },
    ),
    badge('club_dot', {
      x: 246,
      y: -490,
      components: [['RedDot', { types: [RedDotType.GameClubTask] }]],
    }),
  ),
);
