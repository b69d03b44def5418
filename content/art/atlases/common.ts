import { alertBadge, badge, clockBadge, markNames, videoCamera } from '../badge';
import { barFilling, barTrack } from '../bar';
import { button, buttonHeights } from '../button';
import {
  card,
  cardLooks,
  itemSlot,
  rewardTile,
  soldOutStamp,
  soldOutVeil,
  whiteDisc,
} from '../card';
import { effects, glow, ovalShadow, softStar, whiteSquare } from '../effects';
import { entranceButton, entrancePlate } from '../entrance';
import { checkBox, divider, textField, toggleKnob, toggleTrack } from '../form';
import { atlasOfPicture } from '../homes';
import { iconPicture, shopIcon } from '../icon-picture';
import { colors, type RoleName, roleNames } from '../palette';
import type { Picture, Pictures } from '../picture';
import { cardTag, coloredPill, countPill, messagePlate, smallPill, whitePill } from '../pill';
import { priceMarker } from '../price-marker';
import {
  backButton,
  closeButton,
  helpButton,
  infoButton,
  levelBadge,
  menuButton,
  orderStripButton,
  plusButton,
  roundButton,
} from '../round-button';
import { speechBubble, speechBubblePointer } from '../speech';
import { chosenTab, pageTab, tabBar } from '../tab-bar';
import { pageSheet, plainPanel, sunkenPanel, windowPanel } from '../window';
import { commonIcons } from './common-icons';
import { ribbonAndAwningPictures, titleRoles } from './dress';
import { resourcePictures } from './resources';
import { rewardPictures } from './rewards';

type Entry = readonly [name: string, picture: Picture];

/** Returns one picture for each role, named by the prefix and the role. */
function oneForEachRole(prefix: string, draw: (role: RoleName) => Picture): Entry[] {
  return roleNames.map((role) => [`${prefix}${role}`, draw(role)]);
}

/**
 * The kit: all parts that windows, bars and buttons are made of, by frame name.
 * `content/art/README.md` lists them.
 */
export const kitPictures: Pictures = Object.fromEntries<Picture>([
  ...buttonHeights.flatMap((height) =>
    roleNames.map((role): Entry => [`button/${role}-${height}`, button(role, height)]),
  ),
  ...oneForEachRole('round/', roundButton),
  ['round/back', backButton()],
  ['round/close', closeButton()],
  ['round/help', helpButton()],
  ['round/info', infoButton()],
  ['round/menu', menuButton()],
  ['round/plus', plusButton()],
  ...oneForEachRole('lead/', orderStripButton),
  ['level', levelBadge()],

  ['window/panel', windowPanel()],
  ['window/plain', plainPanel()],
  ['window/well', sunkenPanel()],
  ['window/page', pageSheet()],
  ...titleRoles.flatMap(ribbonAndAwningPictures),

  ...cardLooks.map((look): Entry => [`card/${look}`, card(look)]),
  ['card/veil', soldOutVeil()],
  ['card/stamp', soldOutStamp()],
  ['card/tag', cardTag('rose')],
  ['disc', whiteDisc()],
  ['tile/reward', rewardTile()],
  ['slot/sand', itemSlot('#E9CFAE', '#FFF5E4')],
  ['slot/mint', itemSlot('#9FE6C6', '#EFFFF7')],
  ['line', divider()],

  ['bar/track', barTrack()],
  ...oneForEachRole('bar/', barFilling),
  ['pill/dark', countPill()],
  ['pill/small', smallPill()],
  ['pill/white', whitePill()],
  ...oneForEachRole('pill/', coloredPill),
  ['tip', messagePlate()],
  ['speech/bubble', speechBubble()],
  ['speech/tip', speechBubblePointer()],

  ['badge/number', alertBadge(36)],
  ['badge/dot', alertBadge(24)],
  ['badge/clock', clockBadge()],
  ...markNames.map((name): Entry => [`badge/${name}`, badge(name)]),
  ['star/on', levelStar('#FFC63D')],
  ['star/off', levelStar(colors.soft)],

  ['tabs/bar', tabBar()],
  ['tabs/chosen', chosenTab()],
  ['tabs/page-on', pageTab(true)],
  ['tabs/page-off', pageTab(false)],
  ...oneForEachRole('entrance/', entranceButton),
  ...oneForEachRole('entrance/plate-', entrancePlate),
  ['price/jade', priceMarker('jade')],
  ['price/mute', priceMarker('mute')],

  ['toggle/on', toggleTrack(true)],
  ['toggle/off', toggleTrack(false)],
  ['toggle/knob', toggleKnob()],
  ['check/on', checkBox(true)],
  ['check/off', checkBox(false)],
  ['field', textField()],

  ['plain', whiteSquare],
  ['shade', ovalShadow],
  ['glow', glow],
  ...Object.entries(effects).map(([name, picture]): Entry => [`effect/${name}`, picture]),
  ...commonIcons.map((name): Entry => [`icon/${name}`, iconPicture(name)]),
  ['icon/shop', shopIcon()],
  ...Object.entries(resourcePictures),
  ...Object.entries(rewardPictures),
  ['icon_video', badge('video')],
  ['icon_video_tt', videoCamera()],
]);

/** Returns the pictures of the kit that belong to this atlas. */
export const kitPicturesIn = (atlas: string): Pictures =>
  Object.fromEntries(
    Object.entries(kitPictures).filter(([name]) => atlasOfPicture(name) === atlas),
  );

function levelStar(color: string): Picture {
  return { width: 28, height: 28, svg: softStar(14, 14.5, 13, color) };
}
