import { i18nManager } from '../../core/i18n-manager';
import type { pbMsg } from '../../protocol/messages';

/** More would shrink to an unreadable line. */
const MOST_CHARACTERS = 12;
/** Line breaks, changes of the writing direction and invisible characters; an emoji's joiner stays. */
const unprintable = /(?!\u200d)[\p{Cc}\p{Cf}\p{Zl}\p{Zp}]/gu;
/** Accents that are piled up reach into the rows above and below. */
const piledMarks = /(\p{M}{2})\p{M}+/gu;

/** Another player's name, fit for one line. Guests have none: the end of their id tells them apart. */
export function nameOf({ nickName, userId }: Pick<pbMsg.Rank, 'nickName' | 'userId'>): string {
  const characters = [...nickName.replace(unprintable, '').replace(piledMarks, '$1').trim()];
  if (characters.length > MOST_CHARACTERS) characters.splice(MOST_CHARACTERS - 1, Infinity, '…');
  return characters.join('') || i18nManager.getLabel('drawer_neighbour') + userId.slice(-4);
}
