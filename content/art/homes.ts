import { commonIcons } from './atlases/common-icons';

export const FIRST_ATLAS = 'gameassets/common-5/first';
export const COMMON_ATLAS = 'gameassets/common-5/common';
/** No atlas of its own: the build packs such a picture into each bundle that shows it. */
export const KIT = 'kit';

/** What nearly every window is made of, and all that the dialogs of the first start share. */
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

/** The first that fits counts. Every player loads `COMMON` before the board: keep it small. */
const homes: readonly (readonly [names: RegExp, atlas: string])[] = [
  [new RegExp(`^(${first.join('|')})$`), FIRST_ATLAS],
  [/^(board|cell|order)\//, 'gameassets/-views/board-2/board'],
  [/^npc\d+\//, 'gameassets/tasknpcspine-4/npcs'],
  [/^rays$/, KIT],
  [/^(badge|bar|effect|entrance|pill|slot|star)\/|^[^/]+$/, COMMON_ATLAS],
  [new RegExp(`^icon/(${commonIcons.join('|')})$`), COMMON_ATLAS],
];

/** The atlas in which a picture is found by its plain name. */
export const atlasOfPicture = (name: string): string =>
  homes.find(([names]) => names.test(name))?.[1] ?? KIT;
