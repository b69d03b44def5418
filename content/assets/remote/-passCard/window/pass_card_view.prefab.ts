import {
  bar,
  button,
  card,
  closeButton,
  full,
  icon,
  label,
  list,
  node,
  panel,
  plate,
  pressable,
  ref,
  roundButton,
  row,
  smallButton,
  sprite,
  well,
} from '../../../../kit';
import { passAsset, withPassSkins } from '../../../../kit/pass';

const HEAD = 470;
const FOOT = 140;
const across = (left: number, right: number) => ({ top: HEAD, bottom: FOOT, left, right });

const trackName = (text: string, picture: string, y: number) =>
  row(
    'name',
    { y, gap: 4, width: 170, height: 40 },
    icon('icon', picture, 38),
    label('label', { text }),
  );

const paidHead = (x: number, text: string, picture: string, names: readonly string[]) => {
  const [buy = '', price, bought = ''] = names;
  return card(
    'track',
    { x, y: -396, width: 178, height: 132, tint: 'honey' },
    trackName(text, picture, 38),
    button(buy, {
      role: 'honey',
      height: 62,
      width: 156,
      y: -20,
      labelName: price,
      string: '￥12',
    }),
    row(
      bought,
      { y: -18, gap: 6, width: 170, height: 40, active: false },
      sprite('tick', 'badge/tick'),
      label('label', { text: 'pass_bought', look: 'soft' }),
    ),
  );
};

const head = node(
  'head',
  { pin: { top: 0, centerX: 0 } },
  node('skin', { y: -182 }),
  plate(
    'clock',
    'pill/dark',
    { x: 70, y: -116, width: 200, height: 52 },
    icon('icon', 'alarm-clock', 56, { x: -92 }),
    label('time_label', { size: 28, look: 'pale', x: 14, width: 146 }),
    label('over_label', { text: 'offer_over', size: 28, look: 'pale', x: 14, active: false }),
  ),
  roundButton('rank$Button', 'trophy', {
    role: 'honey',
    size: 88,
    x: 266,
    y: -114,
    text: 'pass_rank',
  }),
  bar('progress', { role: 'honey', x: 120, y: -232, width: 270 }),
  label('exp_label', { size: 25, look: 'number', x: 120, y: -232, width: 200 }),
  icon('points_icon', 'rose', 72, { x: -18, y: -230 }),
  sprite(
    'next',
    'level',
    { x: 274, y: -232 },
    label('level_label', { size: 32, look: 'sky', y: 2 }),
  ),
  card(
    'track',
    { x: -228, y: -396, width: 178, height: 132 },
    icon('icon', 'wrapped-gift', 60, { y: 24 }),
    label('label', { text: 'pass_free', y: -28 }),
  ),
  smallButton('icon_rule', 'help', { x: -92, y: -394 }),
  paidHead(46, 'pass_middle', 'glowing-star', [
    'middle_pay_btn',
    'middle_price',
    'middle_paied_label',
  ]),
  paidHead(230, 'pass_high', 'crown', ['pay_btn', 'high_price', 'paied_label']),
);

/** The window of every pass. Its list takes all the height that the screen has. */
export const passCardView = withPassSkins(
  node(
    'pass_card_view',
    {
      pin: full,
      components: [
        [
          'ViewOptions',
          {
            viewAnimationNode: ref('pass_card_view/panel'),
            destroyWhenClose: true,
            destroyDelay: 60,
          },
        ],
      ],
    },
    panel(
      'panel',
      {
        width: 690,
        height: 1200,
        pin: { top: 76, bottom: 24, centerX: 0, safeArea: true },
        components: [['TouchBlocker']],
      },
      head,
      well('well', { pin: across(20, 20) }),
      sprite('paid_side', 'plain', {
        color: '#FFDC6B',
        opacity: 80,
        pin: { ...across(298, 23), top: HEAD + 6, bottom: FOOT + 4 },
      }),
      list('scroll_view', passAsset('level_row'), {
        width: 650,
        height: 580,
        gap: 0,
        pin: { ...across(20, 20), top: HEAD + 4, bottom: FOOT + 2 },
      }),
      node(
        'foot',
        { pin: { bottom: 82, centerX: 0 } },
        button('getAllBtn', { text: 'pass_claim_all', width: 340 }),
        button('collectBtn', {
          role: 'sky',
          labelName: 'collect_label',
          width: 340,
          active: false,
        }),
      ),
      node('allMask', { ...pressable({ pin: full }), active: false }),
      closeButton({ pin: { top: -24, right: -24 } }),
    ),
  ),
);
