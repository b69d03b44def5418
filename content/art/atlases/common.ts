import { alert, badge, clockBadge, markNames, videoCamera } from '../badge';
import { filling, track } from '../bar';
import { button, buttonHeights } from '../button';
import { card, cardLooks, paleDisc, rewardTile, slot, stamp, veil } from '../card';
import { effects, glow, ground, plainSquare, softStar } from '../effects';
import { entrance, entrancePlate } from '../entrance';
import { checkBox, divider, field, toggleKnob, toggleTrack } from '../form';
import { homeOf } from '../homes';
import { iconPicture, shopIcon } from '../icon-picture';
import { colors, type RoleName, roleNames } from '../palette';
import type { Picture, Pictures } from '../picture';
import { countPill, mark, smallPill, tag, tip, whitePill } from '../pill';
import { priceMarker } from '../price-marker';
import {
  backButton,
  closeButton,
  helpButton,
  infoButton,
  leadButton,
  levelBadge,
  menuButton,
  plusButton,
  roundButton,
} from '../round-button';
import { speechBubble, speechTip } from '../speech';
import { chosenTab, pageTab, tabBar } from '../tab-bar';
import { page, panel, plainPanel, well } from '../window';
import { commonIcons } from './common-icons';
import { dress, dressRoles } from './dress';
import { resourcePictures } from './resources';
import { rewardPictures } from './rewards';

type Entry = readonly [name: string, picture: Picture];

/** One picture for each role, as "prefix/role". */
function inRoles(prefix: string, draw: (role: RoleName) => Picture): Entry[] {
  return roleNames.map((role) => [`${prefix}${role}`, draw(role)]);
}

/** The kit: all that windows, bars and buttons are put together from. `README.md` lists it. */
export const kitPictures: Pictures = Object.fromEntries<Picture>([
  ...buttonHeights.flatMap((height) =>
    roleNames.map((role): Entry => [`button/${role}-${height}`, button(role, height)]),
  ),
  ...inRoles('round/', roundButton),
  ['round/back', backButton()],
  ['round/close', closeButton()],
  ['round/help', helpButton()],
  ['round/info', infoButton()],
  ['round/menu', menuButton()],
  ['round/plus', plusButton()],
  ...inRoles('lead/', leadButton),
  ['level', levelBadge()],

  ['window/panel', panel()],
  ['window/plain', plainPanel()],
  ['window/well', well()],
  ['window/page', page()],
  ...dressRoles.flatMap(dress),

  ...cardLooks.map((look): Entry => [`card/${look}`, card(look)]),
  ['card/veil', veil()],
  ['card/stamp', stamp()],
  ['card/tag', tag('rose')],
  ['disc', paleDisc()],
  ['tile/reward', rewardTile()],
  ['slot/sand', slot('#E9CFAE', '#FFF5E4')],
  ['slot/mint', slot('#9FE6C6', '#EFFFF7')],
  ['line', divider()],

  ['bar/track', track()],
  ...inRoles('bar/', filling),
  ['pill/dark', countPill()],
  ['pill/small', smallPill()],
  ['pill/white', whitePill()],
  ...inRoles('pill/', mark),
  ['tip', tip()],
  ['speech/bubble', speechBubble()],
  ['speech/tip', speechTip()],

  ['badge/number', alert(36)],
  ['badge/dot', alert(24)],
  ['badge/clock', clockBadge()],
  ...markNames.map((name): Entry => [`badge/${name}`, badge(name)]),
  ['star/on', levelStar('#FFC63D')],
  ['star/off', levelStar(colors.soft)],

  ['tabs/bar', tabBar()],
  ['tabs/chosen', chosenTab()],
  ['tabs/page-on', pageTab(true)],
  ['tabs/page-off', pageTab(false)],
  ...inRoles('entrance/', entrance),
  ...inRoles('entrance/plate-', entrancePlate),
  ['price/jade', priceMarker('jade')],
  ['price/mute', priceMarker('mute')],

  ['toggle/on', toggleTrack(true)],
  ['toggle/off', toggleTrack(false)],
  ['toggle/knob', toggleKnob()],
  ['check/on', checkBox(true)],
  ['check/off', checkBox(false)],
  ['field', field()],

  ['plain', plainSquare],
  ['shade', ground],
  ['glow', glow],
  ...Object.entries(effects).map(([name, picture]): Entry => [`effect/${name}`, picture]),
  ...commonIcons.map((name): Entry => [`icon/${name}`, iconPicture(name)]),
  ['icon/shop', shopIcon()],
  ...Object.entries(resourcePictures),
  ...Object.entries(rewardPictures),
  ['icon_video', badge('video')],
  ['icon_video_tt', videoCamera()],
]);

/** Those of the kit that stand in this atlas. */
export const picturesOf = (atlas: string): Pictures =>
  Object.fromEntries(Object.entries(kitPictures).filter(([name]) => homeOf(name) === atlas));

function levelStar(color: string): Picture {
  return { width: 28, height: 28, svg: softStar(14, 14.5, 13, color) };
}
