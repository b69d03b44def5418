/*
 * Maps file names to the pictures, prefabs and windows of the balloon event. The keys are relative
 * to "remote/-balloon", and other entries point back to them by full path without the file ending:
 * piece() reads the atlas, the look reads the scene, and the pass window reads its row, sky, cat
 * and cloud. Renaming a key therefore needs the same change in the path that refers to it. Options
 * that several entries share are constants, so that banners of one kind keep the same colour and
 * picture.
 */
import { balloonCatPictures, balloonCatSkeleton, launchCloud } from '../../art/balloon-cat';
import { balloonScene, bearBalloon, partyBalloon, passSky } from '../../art/balloons';
import {
  animatedNpc,
  confetti,
  type EventLook,
  entranceCard,
  eventPacksWindow,
  icon,
  label,
  node,
  pressable,
  ruleWindow,
  sceneProp,
  sprite,
} from '../../kit';
import {
  bannerView,
  briefBannerBelowBoard,
  fullScreenBannerView,
  payloadIcon,
} from '../../kit/event-board';
import { climbingColumns, passRow, passWindow } from '../../kit/pass-window';

/**
 * Gives the path of one frame in "board/pieces.atlas", for example piece('rose') is
 * "remote/-balloon/board/pieces#rose". The parameter is a plain string, so the compiler does not
 * notice a name that is no key of that atlas. The valid names are the five tints and "bear".
 */
const piece = (name: string): string => `remote/-balloon/board/pieces#${name}`;
/**
 * Names both the balloon frames in the atlas and, through tints.map(piece), the flock of the binge
 * banner. Rose, jade, grape and sky are also requested by name elsewhere, so removing one of them
 * here leaves paths without a frame.
 */
const tints = ['rose', 'honey', 'jade', 'grape', 'sky'] as const;
/**
 * The colour role of the windows, the entrance and the binge banners. It is independent of the
 * balloon tint with the same name, so changing it does not recolour piece('sky').
 */
const role = 'sky';

/**
 * Shared by the rule window and the gift pack window, so a change to the cast shows in both.
 */
const look: EventLook = {
  role,
  scene: 'remote/-balloon/window/scene',
  cast: [
    sceneProp(piece('jade'), 130, -274, -22, 14),
    sceneProp(piece('grape'), 120, -76, -14, -14),
    animatedNpc('host', 'npc5', { x: -178, y: -140, scale: 1.25 }),
    sceneProp(piece('bear'), 210, 96, -6, -6),
    sceneProp(piece('rose'), 140, 206, 30, -12),
  ],
};

/** Where an item's balloon is, on a cell of the board. */
const corner = { x: -28, y: 18 } as const;
/**
 * Spread first into both binge banners, which then add their own title and note. The rose balloon
 * thus stands for the binge from its start to its end.
 */
const binge = { role, picture: piece('rose') } as const;
/**
 * The same pattern for the limit banner and both catch banners, which all show the bear.
 */
const limit = { role: 'honey', picture: piece('bear') } as const;

/**
 * The files in "board" stay loaded while the live event is open. All others are loaded only while
 * their window is open.
 */
export const balloon = {
  'board/pieces.atlas': {
    ...Object.fromEntries(tints.map((tint) => [tint, partyBalloon(tint)])),
    bear: bearBalloon(320),
  },
  'board/balloon_icon.prefab': payloadIcon(
    'balloon_icon',
    piece('sky'),
    piece('bear'),
    { size: 66, ...corner },
    node(
      'flash',
      { x: corner.x, y: corner.y + 8, active: false },
      sprite('glow', 'glow', { width: 124, height: 124, color: '#FFE27A' }),
      sprite('burst', 'effect/burst', { width: 84, height: 84, color: '#FFFFFF' }),
    ),
  ),
  'board/balloon_binge_view.prefab': bannerView(
    'balloon_binge_view',
    briefBannerBelowBoard('appear', {
      ...binge,
      title: 'balloon_binge',
      note: 'balloon_binge_note',
      flock: tints.map(piece),
    }),
    briefBannerBelowBoard('disappear', {
      ...binge,
      title: 'event_binge_ending',
      note: 'balloon_binge_hurry',
    }),
  ),
  'board/balloon_limit_view.prefab': fullScreenBannerView('balloon_limit_view', 'limit', {
    ...limit,
    title: 'balloon_limit',
    note: 'balloon_limit_note',
  }),
  'board/balloon_catch_view.prefab': bannerView(
    'balloon_catch_view',
    briefBannerBelowBoard('ran_away', { ...limit, title: 'balloon_ran', note: 'balloon_ran_note' }),
    briefBannerBelowBoard('caught', {
      ...limit,
      title: 'event_caught',
      note: 'balloon_caught_note',
      hasAmount: true,
    }),
  ),

  'entrance/prefab/balloon_entrance.prefab': entranceCard(
    'balloon_entrance',
    { role, token: piece('sky') },
    icon('rareToken', piece('bear'), 92, { active: false }),
  ),

  'window/scene.picture': balloonScene,
  'window/balloon_rule_view.prefab': ruleWindow('balloon_rule_view', look, {
    title: 'pass_title_balloon',
    button: 'pass_understood',
    steps: [
      [piece('sky'), 'balloon_rule_1', 'balloon_rule_note_1'],
      ['wrapped-gift', 'balloon_rule_2', 'balloon_rule_note_2'],
      [piece('bear'), 'balloon_rule_3', 'balloon_rule_note_3'],
      ['party-popper', 'balloon_rule_4', 'balloon_rule_note_4'],
    ],
  }),
  'window/balloon_gift_pack_view.prefab': eventPacksWindow('balloon_gift_pack_view', look, {
    title: 'balloon_pack',
  }),

  'pass/sky.picture': passSky,
  'pass/cat.atlas': balloonCatPictures,
  'pass/cat.skeleton': balloonCatSkeleton,
  'pass/cloud.picture': launchCloud,
  'pass/level_row.prefab': passRow(climbingColumns),
  'pass/balloon_pass_card_view.prefab': passWindow(
    {
      columns: climbingColumns,
      row: 'remote/-balloon/pass/level_row',
      sky: 'remote/-balloon/pass/sky',
    },
    node(
      'collected',
      { pin: { top: 0, centerX: 0 } },
      // The balloon's cord hangs straight down behind the number. Beside the number, the cord would
      // look like a minus.
      icon('icon', 'balloon', 96, { x: -249, y: -380, angle: 14 }),
      label('res_label', { size: 36, look: 'number', x: -256, y: -430, width: 116 }),
    ),
    node(
      'launch_cloud',
      { x: -256 },
      sprite('cloud', 'remote/-balloon/pass/cloud', { x: 8, y: -52 }),
    ),
    node(
      'climber',
      { x: -256 },
      node(
        'figure',
        pressable({ y: 70, width: 116, height: 236 }),
        node('cat', {
          y: -116,
          components: [
            ['Skeleton', { data: { $asset: 'remote/-balloon/pass/cat', type: 'skeleton' } }],
          ],
        }),
      ),
      confetti('huahua', 12, { scale: 0.5 }),
    ),
  ),
};
