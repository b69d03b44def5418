/*
 * Assigns wide pictures to the business cards that players are granted.
 */
import type { decorations } from '../../../../../src/player/decoration-catalog';
import type { Picture } from '../../../../art/picture';
import { autumnCard, nightCard, seaCard, springCard } from '../../../../art/wide-cards';

/**
 * Covers only granted cards, so the plain card 180300 has no entry here.
 */
type Id = (typeof decorations)['businessCardId']['granted'][number];

/** Business cards for the rows of rankings. */
export const wideCardPictures: Readonly<Record<Id, Picture>> = {
  180301: springCard,
  180302: seaCard,
  180303: nightCard,
  180304: autumnCard,
};
