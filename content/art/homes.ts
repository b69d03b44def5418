import { commonIcons } from './atlases/common-icons';

export const FIRST_ATLAS = 'gameassets/common-5/first';
export const COMMON_ATLAS = 'gameassets/common-5/common';
/**
 * Returned in place of an atlas path for pictures without a fixed atlas. The build packs such a
 * picture into an atlas of each bundle that shows it.
 */
export const KIT = 'kit';

/**
 * The parts of nearly every window, and everything that the dialogs of the first start have in
 * common.
 */
const first = [
  'window/panel',
  'ribbon/rose-320',
  'ribbon/rose-400',
  'round/close',
  'button/jade-88',
  'button/sky-88',
  'card/white',
  'disc',
  'pill/white',
];

/**
 * The first pattern that matches a picture's name decides its atlas. Every player downloads
 * `COMMON_ATLAS` before the board, so keep it small.
 */
const homes: readonly (readonly [names: RegExp, atlas: string])[] = [
  [new RegExp(`^(${first.join('|')})$`), FIRST_ATLAS],
  [/^(board|cell|order)\//, 'gameassets/-views/board-2/board'],
  [/^npc\d+\//, 'gameassets/tasknpcspine-4/npcs'],
  [/^rays$/, KIT],
  [/^(badge|bar|effect|entrance|pill|slot|star)\/|^[^/]+$/, COMMON_ATLAS],
  [new RegExp(`^icon/(${commonIcons.join('|')})$`), COMMON_ATLAS],
];

/** Returns the path of the atlas that contains the picture with this plain name, or `KIT`. */
export const atlasOfPicture = (name: string): string =>
  homes.find(([names]) => names.test(name))?.[1] ?? KIT;
