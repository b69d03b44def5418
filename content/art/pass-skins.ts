import type { PassName } from '../../src/passcard/model/pass-settings';
import type { RoleName } from './palette';

/**
 * `token` is the icon of the pass's points, `hero` its main picture, and `motif` floats round that.
 * All three are icons of the package.
 */
type Skin = readonly [role: RoleName, token: string, hero: string, motif: string];

/**
 * Each pass has the colour of its event's entrance. Only the task pass has the colour of its page
 * of tasks.
 */
export const passSkins: Readonly<Record<PassName, Skin>> = {
  jigsaw: ['sky', 'puzzle-piece', 'framed-picture', 'artist-palette'],
  rose: ['jade', 'rose', 'rose', 'cherry-blossom'],
  cards: ['grape', 'glowing-star', 'crown', 'sparkles'],
  butterfly: ['honey', 'butterfly', 'sunflower', 'tulip'],
  cup: ['sky', 'sports-medal', 'trophy', 'sparkles'],
  chef: ['honey', 'bellhop-bell', 'shallow-pan-of-food', 'pizza'],
  mainLine: ['grape', 'ribbon', 'clipboard', 'sparkles'],
  pet: ['sky', 'fish', 'cat', 'yarn'],
  midAutumn: ['grape', 'waxing-crescent-moon', 'rabbit', 'full-moon'],
  scratch: ['rose', 'ticket', 'mirror-ball', 'party-popper'],
  balloon: ['sky', 'balloon', 'parachute', 'cloud'],
  workshop: ['jade', 'bell', 'woman-fairy', 'gear'],
  candy: ['grape', 'candy', 'lollipop', 'cupcake'],
};
