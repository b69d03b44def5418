/*
 * Builds the league page from a header with sky and emblem, and a sheet that holds tabs, a ranking
 * and the controls for the chosen tab. The parts are constants that `tabRankView` assembles at the
 * end. `strip` and `listBar` take the same band above the ranking, and `regionPanel` covers that
 * band and the ranking, so all three start hidden. Vertical positions derive from `SHEET`, which
 * keeps the header, the sheet and the body aligned.
 */
import { LEAGUE_SIZE } from '../../../../../../src/passcard/rank/league-rules';
import { colors, type RoleName } from '../../../../../art/palette';
import {
  animatedNpc,
  button,
  full,
  icon,
  label,
  mirrorWings,
  node,
  plate,
  prefab,
  pressable,
  rankList,
  roundButton,
  scrollArea,
  sentence,
  smallButton,
  sprite,
  tabPage,
  tabs,
  withAssets,
} from '../../../../../kit';
import { badgeAtlas, LEAGUE, leagueBadgeFrame } from '../../../../../kit/league';

/** Distance of the list from the top of the safe area. */
const SHEET = 356;
/**
 * Length of the promotion track. The positions of the dots are computed from it, so the ground and
 * the dots stay in step.
 */
const TRACK = 528;
const hidden = { active: false } as const;

/**
 * With its anchor at the bottom, the sky grows upwards from y = -170. That is 42 below the lower
 * edge of the header, so the sky continues behind the sheet and leaves no gap at the sheet's top
 * edge.
 */
const sky = { y: -170, anchorY: 0, width: 1100, height: 616 };

/**
 * The header starts at 356 - 256 = 100 below the safe area and ends exactly where the sheet
 * begins. `emblem_place` carries the position and scale, which leaves `emblem` at its origin with
 * a scale of its own. `star` has a Sprite without a picture, because the badge depends on the
 * player's grade.
 */
const header = node(
  'header',
  { width: 750, height: 256, pin: { top: SHEET - 256, centerX: 0, safeArea: true } },
  ...mirrorWings(`${LEAGUE}/sky`, sky.width, sky),
  sprite('sky', `${LEAGUE}/sky`, sky),
  node(
    'emblem_place',
    { x: -238, y: 0, scale: 0.94 },
    node(
      'emblem',
      {},
      sprite('rays', 'rays', { width: 520, height: 520, color: '#FFE9A6', opacity: 150 }),
      sprite('light', 'glow', { width: 330, height: 330, color: '#FFF3C4', opacity: 190 }),
      node('star', pressable({ width: 260, height: 260, components: [['Sprite']] })),
    ),
  ),
  label('heading', {
    size: 52,
    look: 'grape',
    align: 'left',
    x: -108,
    y: 66,
    anchorX: 0,
    width: 290,
  }),
  label('subheading', {
    size: 25,
    look: 'grape',
    align: 'left',
    x: -106,
    y: 12,
    anchorX: 0,
    width: 244,
  }),
  plate(
    'clock',
    'pill/dark',
    { x: 18, y: -50, width: 228, height: 52 },
    icon('icon', 'alarm-clock', 54, { x: -102 }),
    label('countdown', { size: 25, look: 'pale', x: 16, width: 176 }),
  ),
  animatedNpc('cat', 'npc5', { x: 212, y: -134, scale: 1.05 }),
  smallButton('tip', 'help', { x: 218, y: 86, scale: 0.9 }),
  roundButton('star_icon', 'wrapped-gift', {
    role: 'honey',
    size: 84,
    text: 'league_rewards',
    x: 316,
    y: 76,
  }),
  roundButton('honor_btn', 'crown', {
    role: 'rose',
    size: 84,
    text: 'league_honor',
    x: 316,
    y: -48,
  }),
);

/**
 * One coloured part of the track with its caption below the bar. No position along the track is
 * set here, and the three zones share the same initial width.
 */
const zone = (name: string, role: RoleName, text: string) =>
  plate(
    name,
    `bar/${role}`,
    { width: 130, height: 30 },
    label('words', { text, size: 23, look: 'soft', y: -36 }),
  );

/**
 * Only the sign turns, not the round ground: 0 points up, -90 sideways and 180 down. The three
 * arrows share one spot on the runner, so they cover each other unless just one is visible.
 */
const arrow = (name: string, role: RoleName, angle: number) =>
  sprite(
    name,
    `round/${role}`,
    { width: 30, height: 30, x: 26, y: -16 },
    label('sign', { string: '↑', size: 21, look: role, angle, y: 1 }),
  );

/**
 * The dots run from right to left, so `human1` is at the right end, beside the higher grade. The
 * added 0.5 centres each dot in its slot: for a league of 24, a slot is 22 wide, the first dot is
 * at 264 - 11 = 253 and the last at -253. The runner comes last, so it is drawn over the dots.
 */
const strip = node(
  'stageContent',
  { width: 694, height: 108, pin: { top: 106 }, ...hidden },
  sprite('lower_grade', leagueBadgeFrame('small/1'), pressable({ x: -310, y: 2 })),
  sprite('higher_grade', leagueBadgeFrame('small/2'), pressable({ x: 310, y: 2 })),
  node(
    'track',
    { width: TRACK, y: 6 },
    plate('ground', 'bar/track', { width: TRACK, height: 30 }),
    zone('downRoot', 'rose', 'league_zone_down'),
    zone('keepRoot', 'sky', 'league_zone_keep'),
    zone('upRoot', 'jade', 'league_zone_up'),
    ...Array.from({ length: LEAGUE_SIZE }, (_, index) =>
      sprite(`human${index + 1}`, 'disc', {
        x: TRACK / 2 - ((index + 0.5) * TRACK) / LEAGUE_SIZE,
        y: 1,
        width: 13,
        height: 13,
        opacity: 220,
      }),
    ),
    node(
      'runner',
      { y: 12, ...hidden },
      sprite('ring', 'round/honey', { width: 68, height: 68, y: -2 }),
      sprite('runner_face', 'remote/-views/decorate/decorations#180101', { scale: 0.48 }),
      arrow('up_arrow', 'jade', 0),
      arrow('keep_arrow', 'sky', -90),
      arrow('down_arrow', 'rose', 180),
    ),
  ),
);

/**
 * `peak_note` spans x = -338 to 142 and overlaps `region_switch` and `change_region_btn`, so the
 * note and the region controls must not be visible together. `change_rank` begins at 179 and fits
 * beside either.
 */
const listBar = node(
  'list_bar',
  { width: 694, height: 108, pin: { top: 106 }, ...hidden },
  sentence('peak_note', {
    text: 'league_peak_note',
    look: 'soft',
    align: 'left',
    lines: 2,
    x: -338,
    anchorX: 0,
    width: 480,
  }),
  tabs(
    'region_switch',
    { width: 372, x: -180, scale: 0.9 },
    { name: 'province', string: '省' },
    { name: 'city', string: '市' },
  ),
  button('change_region_btn', { role: 'sky', text: 'league_region_change', height: 62, x: 92 }),
  button('change_rank', {
    role: 'grape',
    text: 'league_last_week',
    height: 62,
    width: 168,
    x: 263,
  }),
);

/**
 * The list of regions stretches between its pins. The 118 at the bottom leaves room for the foot,
 * which is 88 high and 30 above the edge. In the foot, `region_note` and `confirm` share the
 * centre, and the button starts hidden.
 */
const regionPanel = node(
  'selectRegionPanel',
  { pin: { top: 110, left: 0, right: 0, bottom: 0 }, ...hidden },
  node(
    'question',
    { height: 96, pin: { top: 0 } },
    label('asked', { text: 'league_region_question', size: 25, look: 'soft', y: 26 }),
    label('choice', { size: 38, y: -18, width: 500 }),
    smallButton('region_back_btn', 'back', { x: -306 }),
  ),
  scrollArea('regions', {
    width: 710,
    height: 500,
    columns: 4,
    gap: 6,
    pin: { top: 100, bottom: 118 },
  }),
  node(
    'foot',
    { height: 88, pin: { bottom: 30 } },
    sentence('region_note', { text: 'league_region_note', look: 'soft' }),
    button('confirm', { text: 'league_region_confirm', ...hidden }),
  ),
);

/**
 * Later children are drawn above earlier ones, so the sheet must follow the header to cover the
 * lower end of the sky. The ranking starts at 214, where the band of `strip` and `listBar` ends
 * (106 + 108).
 */
export const tabRankView = withAssets(
  { badges: badgeAtlas, region_chip: prefab(`${LEAGUE}/prefab/region_chip`) },
  node(
    'tab_rank_view',
    {
      pin: full,
      components: [['TouchBlocker'], ['ViewOptions', tabPage]],
    },
    sprite('night', 'plain', { color: colors.night, pin: full }),
    header,
    plate('sheet', 'window/page', {
      pin: { top: SHEET, right: -12, bottom: -120, left: -12, safeArea: true },
    }),
    node(
      'body',
      { width: 718, pin: { top: SHEET + 8, bottom: 128, safeArea: true } },
      rankList(
        'ranking',
        { width: 718, height: 600, pin: { top: 214, bottom: 18 } },
        button('profile_btn', {
          role: 'sky',
          text: 'league_profile',
          width: 340,
          height: 74,
          // The button is below the list. While the button is visible, the list is shorter.
          pin: { bottom: -90 },
          ...hidden,
        }),
      ),
      tabs(
        'today_tab_bg',
        { width: 694, pin: { top: 20 } },
        { name: 'tab_week', text: 'league_tab_week', icon: 'glowing-star' },
        { name: 'tab_peak', text: 'league_tab_peak', icon: 'snow-capped-mountain' },
        { name: 'tab_region', text: 'league_tab_region', icon: 'round-pushpin' },
      ),
      strip,
      listBar,
      regionPanel,
    ),
  ),
);
