/*
 * Builds the sign-in window: a decorated head, seven day pages and a strip at the bottom for the
 * current state. Each page contains the nodes for all its states at once, with the highlight, the
 * stamped cover, the green tab and the make-up button initially inactive, so that code only has to
 * switch nodes on and off. The prefab for the gifts is attached to the window as a named asset.
 */
import {
  animatedNpc,
  button,
  card,
  icon,
  label,
  node,
  plate,
  prefab,
  pressable,
  row,
  sentence,
  sprite,
  window,
  withAssets,
} from '../../../../kit';

/**
 * Spread this last in a node's properties, so that nothing before it can make the node start
 * active.
 */
const hidden = { active: false } as const;

/**
 * The day counts from 0 but the text keys from 1, so day 0 shows sign_in_day_1.
 */
const tab = (name: string, role: string, day: number, y: number) =>
  plate(
    name,
    `pill/${role}`,
    { width: 104, height: 30, scale: 1.25, y },
    label('day_label', { text: `sign_in_day_${day + 1}`, size: 22, look: 'pale' }),
  );

/** The page for one day. There are six small pages, and a wide golden one for the last day. */
function page(day: number) {
  const isLast = day === 6;
  const size = isLast ? { width: 634, height: 176 } : { width: 202, height: 200 };
  // Small pages stand at x -216, 0 and 216, in rows at y 170 and -46. Day 4, for example, is at 0,
  // -46. The wide page at -250 keeps the same vertical gap of 16 as between the rows.
  const place = isLast ? { y: -250 } : { x: ((day % 3) - 1) * 216, y: day < 3 ? 170 : -46 };
  // The tab's middle lies 28 below the page's upper edge: at 72 on a small page and at 60 on the
  // wide one.
  const top = size.height / 2 - 28;
  // On the wide page, the tabs, rays and rewards move right to leave room for the bouquet and
  // popper.
  const x = isLast ? 84 : 0;
  return node(
    `item${day}`,
    pressable({ ...place, ...size }),
    card('today', { ...size, tint: 'mint' }),
    card('bg', { ...size, tint: isLast ? 'honey' : 'white' }),
    ...(isLast
      ? [
          sprite('shine', 'glow', { x: -196, width: 250, height: 200, color: '#FFD36B' }),
          icon('bouquet', 'bouquet', 136, { x: -214, y: 4, angle: 10 }),
          icon('popper', 'party-popper', 84, { x: -136, y: -26 }),
        ]
      : [sprite('disc', 'disc', { y: -12, scale: 0.82, color: '#FFF0CF' })]),
    sprite('light', 'rays', { x, y: -12, width: 230, height: 230, color: '#FFC64A', ...hidden }),
    node('rewards', { x, y: -14, width: isLast ? 330 : 186, height: isLast ? 104 : 108 }),
    plate(
      'cover',
      'card/veil',
      { ...size, ...hidden },
      icon('stamp', 'badge/tick', 60, { x: size.width / 2 - 42, y: -size.height / 2 + 48 }),
    ),
    { ...tab('purple_label', 'grape', day, top), x },
    { ...tab('green_label', 'jade', day, top), x, ...hidden },
    button('re_signin_btn', {
      role: 'sky',
      height: 62,
      width: 160,
      icon: 'clapper-board',
      iconName: 'icon_ad',
      text: 'sign_in_make_up',
      ...(isLast ? { x: -196, y: -48 } : { y: -76 }),
      ...hidden,
    }),
  );
}

/**
 * The button, the signed row with its clock, and the note use the same strip near y -424. Only the
 * button starts active, so code that shows one of the others has to hide it, or they overlap.
 */
export const signInView = withAssets(
  { gift_box_goods: prefab('remote/signin/prefab/gift_box_goods') },
  window(
    'sign_in_view',
    { width: 690, height: 1060 },
    sprite(
      'head',
      'remote/signin/calendar_head',
      { y: 403 },
      sprite('title_light', 'rays', { x: -216, y: -4, width: 250, height: 250, color: '#FFFBD0' }),
      animatedNpc('host', 'npc3', { x: -216, y: -115, scale: 1.2 }),
      label('title', { text: 'sign_in_title', size: 76, look: 'jade', x: 70, y: 22 }),
      label('slogan', { text: 'sign_in_slogan', size: 28, x: 70, y: -44 }),
    ),
    node('items', {}, ...[0, 1, 2, 3, 4, 5, 6].map(page)),
    node('invitation', { y: -424 }, button('signin_btn', { text: 'sign_in_sign', height: 104 })),
    row(
      'signined_btn',
      { y: -402, gap: 10, ...hidden },
      icon('tick', 'badge/tick', 40),
      label('label', { text: 'sign_in_signed', size: 38 }),
    ),
    row(
      'clock',
      { y: -456, gap: 8, ...hidden },
      icon('icon', 'alarm-clock', 32),
      sentence('label', { text: 'sign_in_next', look: 'soft' }),
      label('time_label', { string: '12:00:00', look: 'soft', width: 116, align: 'left' }),
    ),
    label('note', { size: 31, look: 'soft', y: -424, ...hidden }),
  ),
);
