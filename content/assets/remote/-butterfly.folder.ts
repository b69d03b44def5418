/*
 * Maps file names to the pictures, prefabs and windows of the butterfly event. The board entries
 * draw on one small atlas with a plain and a coloured butterfly, and the banners, the rule window
 * and the entrance reuse these frames by path. The scene is referred to in the same way, so a
 * renamed key needs its path changed, too.
 */
import { gardenScene, rainbowButterfly } from '../../art/butterflies';
import { largeIcon } from '../../art/offer-scene';
import { animatedNpc, type EventLook, entranceCard, icon, ruleWindow, sceneProp } from '../../kit';
import { bannerView, briefBannerBelowBoard, payloadIcon } from '../../kit/event-board';

/**
 * The part after "#" must be a key of "board/pieces.atlas" below. This frame stands for the common
 * butterfly: in the icon, the flock, the binge banners and the first rule.
 */
const plain = 'remote/-butterfly/board/pieces#plain';
/**
 * Stands for the rare butterfly, whose banners use the role "grape" instead of the event's own
 * colour, so that they differ from the binge banners.
 */
const color = 'remote/-butterfly/board/pieces#color';
/**
 * Colours the windows, the entrance and the binge banners alike.
 */
const role = 'honey';

/**
 * Only the rule window uses this look. The scene path is the key "window/scene.picture" with the
 * event's folder in front and without the file ending.
 */
const look: EventLook = {
  role,
  scene: 'remote/-butterfly/window/scene',
  cast: [
    animatedNpc('host', 'npc3', { x: -178, y: -140, scale: 1.2 }),
    sceneProp(plain, 72, -58, 40, 14),
    sceneProp(color, 160, 84, 22, -12),
    sceneProp(plain, 58, 222, 76, -15),
    sceneProp(plain, 48, -286, 52, 12),
  ],
};

/**
 * The files in "board" stay loaded while the live event is open. All others are loaded only while
 * their window is open.
 */
export const butterfly = {
  'board/pieces.atlas': { plain: largeIcon('butterfly', 160), color: rainbowButterfly(176) },
  'board/butter_fly_icon.prefab': payloadIcon('butter_fly_icon', plain, color, {
    size: 48,
    x: -27,
    y: -18,
    angle: 14,
  }),
  'board/butter_fly_binge_view.prefab': bannerView(
    'butter_fly_binge_view',
    briefBannerBelowBoard('appear', {
      ...{ role, picture: plain, flock: [plain, plain, color, 'cherry-blossom'] },
      ...{ title: 'butterfly_binge', note: 'butterfly_binge_note' },
    }),
    briefBannerBelowBoard('disappear', {
      ...{ role, picture: plain },
      ...{ title: 'event_binge_ending', note: 'butterfly_binge_hurry' },
    }),
  ),
  'board/butter_fly_color_view.prefab': bannerView(
    'butter_fly_color_view',
    briefBannerBelowBoard('color', {
      ...{ role: 'grape', picture: color },
      ...{ title: 'butterfly_color', note: 'butterfly_color_note' },
    }),
    briefBannerBelowBoard('caught', {
      ...{ role: 'grape', picture: color, hasAmount: true },
      ...{ title: 'event_caught', note: 'butterfly_caught_note' },
    }),
  ),

  'entrance/prefab/butterfly_entrance.prefab': entranceCard(
    'butterfly_entrance',
    { role, token: 'butterfly' },
    icon('rareToken', color, 92, { active: false }),
  ),

  'window/scene.picture': gardenScene,
  'window/butter_fly_rule_view.prefab': ruleWindow('butter_fly_rule_view', look, {
    title: 'pass_title_butterfly',
    button: 'pass_understood',
    steps: [
      [plain, 'butterfly_rule_1', 'butterfly_rule_note_1'],
      ['wrapped-gift', 'butterfly_rule_2', 'butterfly_rule_note_2'],
      [color, 'butterfly_rule_3', 'butterfly_rule_note_3'],
      ['bouquet', 'butterfly_rule_4', 'butterfly_rule_note_4'],
    ],
  }),
};
