import { commonIcons } from './atlases/common-icons';

export const FIRST = 'gameassets/common-5/first';
export const COMMON = 'gameassets/common-5/common';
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
  [new RegExp(`^(${first.join('|')})$`), FIRST],
  [/^(board|cell|order)\//, 'gameassets/-views/board-2/board'],
  [/^npc\d+\//, 'gameassets/tasknpcspine-4/npcs'],
  [/^rays$/, KIT],
  [/^(badge|bar|effect|entrance|pill|slot|star)\/|^[^/]+$/, COMMON],
  [new RegExp(`^icon/(${commonIcons.join('|')})$`), COMMON],
];

/** The atlas in which a picture is found by its plain name. */
export const homeOf = (name: string): string =>
  homes.find(([names]) => names.test(name))?.[1] ?? KIT;
