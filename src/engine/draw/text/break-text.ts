/** Runs of letters and digits that stay whole; what is none of these can break anywhere. */
const PIECES =
  /\n|[^\S\n]|[^\s\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u2014\u2018-\u201d\u2026\u3000-\u303f\uff00-\uffef]+|./gu;
const NEVER_FIRST = /^[，。！？、；：）》〉」』】〕”’…—～·,.!?;:)\]}%]/u;
const NEVER_LAST = /[（《〈「『【〔“‘([{]$/u;

const MARKS = String.raw`[\p{M}\p{EMod}\u{e0020}-\u{e007f}]*`;
const CHARACTERS = new RegExp(String.raw`\p{RI}{2}|.${MARKS}(?:\u200d.${MARKS})*`, 'gsu');

/** What a reader takes for one character stays whole: a flag, joined emoji, or a letter with its accents. */
export const splitCharacters = (text: string): string[] => text.match(CHARACTERS) ?? [];

/** Splits a text where a line may end: Chinese between any two characters, words only whole. */
export const splitAtBreaks = (text: string): string[] => text.match(PIECES) ?? [];

/** The lines as they were written, with the line ends between them. */
export const splitLines = (text: string): string[] => text.match(/\n|[^\n]+/g) ?? [];

export const canBreakBetween = (before: string, after: string): boolean =>
  !NEVER_FIRST.test(after) && !NEVER_LAST.test(before);
