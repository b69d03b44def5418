/*
 * Builds the main window of the ranking event: a stage with a podium on top, then the tabs, a note
 * with side buttons, and the list of players. The scene, counter and title depend on the event and
 * come from rankEventVariants, while the rest is shared. Positions on the stage derive from STAGE
 * and FLOOR, so the scene and the podium stay aligned. Nodes that replace each other lie in the
 * same place and start inactive where they are spread with hidden; code that opens the window has
 * to activate them by name.
 */
import { roles } from '../../../../art/palette';
import {
  button,
  icon,
  label,
  node,
  plate,
  rankList,
  sentence,
  smallButton,
  sprite,
  stillNpc,
  sunkenPanel,
  tabs,
  wallColorBehind,
  window,
} from '../../../../kit';
import { rankEventVariants, rankTitle } from '../../../../kit/event-rank';
import { catOutfit } from '../../../../kit/pass';

/**
 * Also places the title at the top edge and the profile button at the bottom edge, so both follow
 * a change of height.
 */
const HEIGHT = 1170;
/**
 * Width shared by the wall, the tabs and the yesterday panel. The note and the side buttons align
 * with its edges too.
 */
const WIDE = 634;
const STAGE = { y: 418, height: 214 };
/**
 * Height on which the podium stands, 14 above the lower edge of the stage: 418 - 107 + 14 = 325.
 */
const FLOOR = STAGE.y - STAGE.height / 2 + 14;
/**
 * Spread this last into options, so that no earlier value overrides it.
 */
const hidden = { active: false } as const;

/**
 * The avatar and the frame use the same scale, so that they keep fitting together on steps of
 * different size.
 */
const worn = (name: string, id: string, scale: number) =>
  sprite(name, `remote/-views/decorate/decorations#${id}`, { scale });

/**
 * Ordered by place, not from left to right: the winner is in the middle, the second on the left
 * and the third on the right. The index gives the node name and the number on the step.
 */
const podiumSteps = [
  { x: 0, height: 74, role: 'honey', scale: 0.72 },
  { x: -112, height: 56, role: 'sky', scale: 0.6 },
  { x: 112, height: 44, role: 'grape', scale: 0.6 },
] as const;

/**
 * The block is a picture of height 62 that scaleY stretches to the height of the step, for example
 * 74 / 62, or about 1.19, for the winner. Placing it at half its height keeps its foot on the
 * floor. Faces start hidden, so a place without a player shows just the step.
 */
const podium = node(
  'podium',
  { x: 132, y: FLOOR },
  ...podiumSteps.map(({ x, height, role, scale }, index) =>
    node(
      `step_${index + 1}`,
      { x },
      plate('block', `button/${role}-62`, {
        y: height / 2,
        width: 108,
        height: 62,
        scaleY: height / 62,
      }),
      label('place', { string: String(index + 1), size: 31, look: role, y: height / 2 + 3 }),
      node(
        'face',
        { y: height + 58 * scale, ...hidden },
        worn('avatar', '180101', scale),
        worn('frame', '180200', scale),
        ...(index === 0 ? [icon('crown', 'crown', 50, { x: 30, y: 42, angle: -24 })] : []),
      ),
    ),
  ),
);

/**
 * STAGE supplies both y and height, so the wall fills the stage exactly.
 */
const wall = (color: string) => plate('wall', 'card/white', { ...STAGE, width: WIDE, color });

/** A lantern. Its origin is at the top, so that it can swing. */
const lantern = (x: number, size: number) =>
  node(
    'lantern',
    { x, y: STAGE.y + 104 },
    icon('icon', 'red-paper-lantern', size, { y: -size / 2 }),
  );

/** Background of the mid-autumn ranking: a rabbit in front of the full moon. */
const moonlitScene = node(
  'bg01',
  {},
  wall('#4A4A8F'),
  ...[-96, -48, 36, 84, 190, 236].map((x, index) =>
    sprite('star', 'effect/spark', {
      ...{ x, y: STAGE.y + 26 + 22 * (index % 3) },
      ...{ width: 22, height: 22, color: '#FFD77A' },
    }),
  ),
  sprite('halo', 'glow', { x: -212, y: STAGE.y + 8, width: 220, height: 210, color: '#FFD77A' }),
  sprite('moon', 'disc', { x: -212, y: STAGE.y + 14, width: 152, height: 152, color: '#FFE9A8' }),
  lantern(-92, 62),
  lantern(284, 54),
  icon('figure', 'rabbit', 126, { x: -222, y: FLOOR + 80, scaleX: -1 }),
);

/**
 * Options for buttons that replace each other. They ignore quick second taps, which would undo the
 * first.
 */
const side = { width: 170, x: WIDE / 2 - 85, y: 166, deliberate: true, ...hidden };

/**
 * The side options come last and make the three buttons identical in place and size, so just one
 * of them should be active at a time.
 */
const sideButton = (name: string, text: string) =>
  button(name, { text, role: 'sky', height: 62, ...side });

/**
 * Order matters here, as later nodes are drawn over earlier ones: the scene comes before the
 * podium, and the well before the list. The note runs from -307 to 133 and so ends before the side
 * buttons, which begin at 147.
 */
export const rankView = window(
  'rank_view',
  { width: 690, height: HEIGHT, view: { destroyWhenClose: true, destroyDelay: 30 } },
  rankEventVariants(({ role, point, motif, host }, name) => [
    name === 'midAutumn'
      ? moonlitScene
      : wall(host ? wallColorBehind(role, host) : roles[role].light),
    sprite('light', 'glow', { x: 132, y: STAGE.y, width: 400, height: 230, opacity: 230 }),
    ...(host
      ? [
          stillNpc('host', host, { x: -236, y: STAGE.y + 2 }),
          icon('motif', motif, 46, { x: -118, y: STAGE.y + 52, angle: 18, opacity: 190 }),
        ]
      : []),
    ...(name === 'pet' ? [catOutfit(130, -236, STAGE.y + 20)] : []),
    icon('point', point, 92, { x: -128, y: FLOOR + 52, angle: -10 }),
    plate('counter', `button/${role}-62`, {
      y: FLOOR - 8,
      width: WIDE + 12,
      height: 62,
      scaleY: 0.5,
    }),
    rankTitle(name, HEIGHT / 2 - 4),
  ]),
  podium,
  plate(
    'clock',
    'pill/dark',
    { x: -196, y: FLOOR - 2, width: 200, height: 52, scale: 0.9 },
    icon('icon', 'alarm-clock', 54, { x: -90 }),
    label('time_label', { string: '4天23时', size: 29, look: 'pale', x: 14, width: 150 }),
    label('over_label', { text: 'event_rank_over', size: 29, look: 'pale', x: 14, ...hidden }),
  ),
  smallButton('tip', 'help', { x: -331, y: HEIGHT / 2 - 14 }),
  tabs(
    'today_tab_bg',
    { width: WIDE, y: 246 },
    { name: 'day_tab', text: 'event_rank_tab_day' },
    { name: 'group_tab', text: 'event_rank_tab_group' },
    { name: 'total_tab', text: 'event_rank_tab_total' },
  ),
  sunkenPanel(
    'yesterdayTabNode',
    { width: WIDE, height: 78, y: 246, ...hidden },
    icon('icon', 'tear-off-calendar', 48, { x: -92 }),
    label('label', { text: 'event_rank_yesterday', size: 33, x: 16 }),
  ),
  sentence('list_note', {
    look: 'soft',
    align: 'left',
    anchorX: 0,
    x: -WIDE / 2 + 10,
    y: 168,
    width: 440,
  }),
  sideButton('ystday_btn', 'event_rank_yesterday'),
  sideButton('today_btn', 'event_rank_today'),
  sideButton('refresh_btn', 'event_rank_change'),
  sunkenPanel('well', { width: 650, height: 678, y: -213 }),
  rankList('rank_list', { width: 654, height: 662, y: -213 }),
  button('profile_btn', {
    text: 'event_rank_profile',
    role: 'sky',
    height: 74,
    width: 340,
    y: -HEIGHT / 2 - 16,
    ...hidden,
  }),
);
