import {
  canBreakBetween,
  splitAtPossibleBreaks,
  splitCharacters,
  splitIntoLinesAndBreaks,
} from './break-text';
import { runWidth, textWidth } from './measure';
import type { Run, TextStyle } from './text-style';

export interface TextLimits {
  /** Lines are wrapped or cut at this width. */
  readonly width: number;
  readonly height: number;
  readonly wrap: boolean;
  /** Distance from one line to the next; 0 uses the font's own. */
  readonly lineHeight: number;
}

export interface TextLine {
  /** Sorted from left to right. Neighbours with the same style are joined. */
  readonly runs: Run[];
  width: number;
  height: number;
  /** Whether the line continues the text of the line above, which had no more room. */
  readonly continues: boolean;
}

export interface TextLayout {
  readonly lines: TextLine[];
  readonly width: number;
  readonly height: number;
  /** Whether the text fits its limits, so that nothing was cut off. */
  readonly showsWholeText: boolean;
}

/** Pieces of text that must stay on the same line. */
interface Word {
  readonly runs: Run[];
  width: number;
}

const LINE_HEIGHT = 1.25;
const ELLIPSIS = '…';

export function layOutText(
  runs: readonly Run[],
  limits: TextLimits,
  lastStyle: TextStyle,
): TextLayout {
  let layout = cutToLimits(breakLines(runs, limits, lastStyle), limits);
  for (let { width } = limits; layout.showsWholeText && hasShortLastLine(layout, lastStyle); ) {
    width -= lastStyle.fontSize;
    const narrower = cutToLimits(breakLines(runs, { ...limits, width }, lastStyle), limits);
    if (!narrower.showsWholeText || narrower.lines.length > layout.lines.length) break;
    layout = narrower;
  }
  return layout;
}

/**
 * Whether only one or two characters are on the last line, which looks lost. Then the lines above
 * are made shorter, so that more characters join them.
 */
function hasShortLastLine({ lines }: TextLayout, { fontSize }: TextStyle): boolean {
  const last = lines.at(-1);
  return last?.continues === true && last.width < 2.5 * fontSize;
}

function breakLines(runs: readonly Run[], limits: TextLimits, lastStyle: TextStyle): TextLine[] {
  const lines: TextLine[] = [];
  let line: TextLine = { runs: [], width: 0, height: 0, continues: false };
  const endLine = (continues: boolean): void => {
    if (limits.wrap) trimTrailingSpace(line);
    line.height = limits.lineHeight || LINE_HEIGHT * largestFontSize(line, lastStyle);
    lines.push(line);
    line = { runs: [], width: 0, height: 0, continues };
  };
  for (const word of wordsOf(runs, limits.wrap)) {
    const text = word.runs[0]?.text;
    if (text === '\n') {
      endLine(false);
      continue;
    }
    if (limits.wrap && line.width > 0 && line.width + word.width > limits.width + SLACK) {
      endLine(true);
      if (text === ' ') continue;
    }
    if (limits.wrap && word.width > limits.width + SLACK) {
      // The word is longer than a line, so it may break anywhere.
      for (const run of word.runs) {
        for (const letter of run.frame ? [run.text] : splitCharacters(run.text)) {
          const part = { ...run, text: letter };
          const width = runWidth(part);
          if (line.width > 0 && line.width + width > limits.width + SLACK) endLine(true);
          append(line, part, width);
        }
      }
      continue;
    }
    for (const run of word.runs) append(line, run, runWidth(run));
  }
  endLine(false);
  return lines;
}

/**
 * Tolerance for rounding errors: a text may be slightly wider than the node that took its size from
 * the text, and must not break because of that.
 */
const SLACK = 0.01;

/** Cuts off what exceeds the limits, and puts an ellipsis in its place. */
function cutToLimits(lines: TextLine[], limits: TextLimits): TextLayout {
  let whole = true;
  let height = 0;
  for (const [index, line] of lines.entries()) {
    height += line.height;
    if (index === 0 || height <= limits.height + SLACK) continue;
    whole = false;
    lines.length = index;
    cutWithEllipsis(lines[index - 1] as TextLine, limits.width);
    break;
  }
  for (const line of lines) {
    if (line.width <= limits.width + SLACK) continue;
    whole = false;
    cutWithEllipsis(line, limits.width);
  }
  const total = lines.reduce((sum, line) => sum + line.height, 0);
  return {
    lines,
    width: Math.max(0, ...lines.map((line) => line.width)),
    height: total,
    showsWholeText: whole && total <= limits.height + SLACK,
  };
}

function* wordsOf(runs: readonly Run[], wrap: boolean): Generator<Word> {
  let word: Word | null = null;
  let before = '';
  for (const run of runs) {
    for (const text of run.frame
      ? [run.text]
      : wrap
        ? splitAtPossibleBreaks(run.text)
        : splitIntoLinesAndBreaks(run.text)) {
      const part = run.frame ? run : { ...run, text };
      const width = text === '\n' ? 0 : runWidth(part);
      const alone = text === '\n' || text === ' ' || before === '\n' || before === ' ';
      if (word && !alone && !canBreakBetween(before, text)) {
        word.runs.push(part);
        word.width += width;
      } else {
        if (word) yield word;
        word = { runs: [part], width };
      }
      before = text;
    }
  }
  if (word) yield word;
}

function append(line: TextLine, run: Run, width: number): void {
  const last = line.runs.at(-1);
  if (last && !last.frame && !run.frame && last.style === run.style) {
    line.runs[line.runs.length - 1] = { ...last, text: last.text + run.text };
  } else line.runs.push(run);
  line.width += width;
}

function trimTrailingSpace(line: TextLine): void {
  const last = line.runs.at(-1);
  if (!last || last.frame || !/[^\S\n]$/.test(last.text)) return;
  const text = last.text.trimEnd();
  line.width -= runWidth(last) - textWidth(text, last.style);
  if (text) line.runs[line.runs.length - 1] = { ...last, text };
  else line.runs.pop();
}

function cutWithEllipsis(line: TextLine, limit: number): void {
  const style = line.runs.at(-1)?.style;
  if (!style) return;
  const room = limit - textWidth(ELLIPSIS, style);
  while (line.width > room && line.runs.length > 0) {
    const last = line.runs.pop() as Run;
    line.width -= runWidth(last);
    const letters = last.frame ? [] : splitCharacters(last.text);
    while (letters.length > 0) {
      letters.pop();
      const text = letters.join('');
      const width = textWidth(text, last.style);
      if (line.width + width > room) continue;
      if (text) append(line, { ...last, text }, width);
      break;
    }
    if (letters.length > 0) break;
  }
  append(line, { text: ELLIPSIS, style }, textWidth(ELLIPSIS, style));
}

const largestFontSize = (line: TextLine, otherwise: TextStyle): number =>
  line.runs.length === 0
    ? otherwise.fontSize
    : Math.max(...line.runs.map((run) => run.style.fontSize));
