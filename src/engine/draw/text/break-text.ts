/**
 * Matches a piece of text that no line break may split: a run of letters and digits, or any other
 * single character.
 */
const PIECES =
  /\n|[^\S\n]|[^\s\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u2014\u2018-\u201d\u2026\u3000-\u303f\uff00-\uffef]+|./gu;
const NEVER_FIRST = /^[，。！？、；：）》〉」』】〕”’…—～·,.!?;:)\]}%]/u;
const NEVER_LAST = /[（《〈「『【〔“‘([{]$/u;

const MARKS = String.raw`[\p{M}\p{EMod}\u{e0020}-\u{e007f}]*`;
const CHARACTERS = new RegExp(String.raw`\p{RI}{2}|.${MARKS}(?:\u200d.${MARKS})*`, 'gsu');

/**
 * Splits a text into characters as a reader sees them. A flag, joined emoji, or a letter with its
 * accents stays whole.
 */
export const splitCharacters = (text: string): string[] => text.match(CHARACTERS) ?? [];

/**
 * Splits a text wherever a line may end: Chinese between any two characters, other text only
 * between words.
 */
export const splitAtPossibleBreaks = (text: string): string[] => text.match(PIECES) ?? [];

export const splitIntoLinesAndBreaks = (text: string): string[] => text.match(/\n|[^\n]+/g) ?? [];

export const canBreakBetween = (before: string, after: string): boolean =>
  !NEVER_FIRST.test(after) && !NEVER_LAST.test(before);
