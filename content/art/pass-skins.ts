import type { PassName } from '../../src/passcard/model/pass-settings';
import type { RoleName } from './palette';

/** Icons of the package: what its points look like, its head picture, and what floats round that. */
type Skin = readonly [role: RoleName, token: string, hero: string, motif: string];

/** The colours are those of each event's entrance; the task pass has that of its page of tasks. */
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
