import { i18nManager } from '../../core/i18n-manager';
import type { pbMsg } from '../../protocol/messages';

/**
 * The longest name, in widths of a Chinese character. A longer one would shrink until nobody can
 * read it.
 */
const MAX_WIDTH = 12;
/** Width of a Latin letter or a digit, compared with a Chinese character. */
const LATIN_WIDTH = 0.6;

const emoji = String.raw`\p{ExtPict}[\p{EMod}\ufe0f]?`;
/**
 * Characters that are left out when a name is shown: line breaks, invisible characters, and those
 * that change the writing direction.
 */
const unseen = String.raw`\p{Cc}\p{Cf}\p{Zl}\p{Zp}\p{DI}\u2800`;
/**
 * Matches what a reader sees as one character: a flag, several emoji that are joined into one
 * picture, or a letter with up to two accents. More accents would reach into the rows above and
 * below.
 */
const character = new RegExp(
  [
    String.raw`\p{RI}{2}`,
    String.raw`\u{1f3f4}[\u{e0061}-\u{e007a}]{2,6}\u{e007f}`,
    String.raw`${emoji}(?:\u200d${emoji}){1,3}`,
    String.raw`[^\p{M}${unseen}]\p{EMod}?\p{M}{0,2}`,
  ].join('|'),
  'gu',
);

/**
 * Returns the name of any player, short enough for one line. Guests have no name, so they are
 * called neighbours and distinguished by the end of their id.
 */
export function displayNameOf({
  nickName,
  userId,
}: Pick<pbMsg.Rank, 'nickName' | 'userId'>): string {
  const characters = (nickName.match(character) ?? []).join('').trim().match(character) ?? [];
  return shorten(characters) || i18nManager.getLabel('drawer_neighbour') + userId.slice(-4);
}

function shorten(characters: readonly string[]): string {
  let width = 0;
  let start = '';
  for (const one of characters) {
    width += /^[\x20-\u024f]\p{M}*$/u.test(one) ? LATIN_WIDTH : 1;
    if (width > MAX_WIDTH) return `${start}…`;
    if (width <= MAX_WIDTH - 1) start += one;
  }
  return characters.join('');
}
