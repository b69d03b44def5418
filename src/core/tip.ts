import { type Color, Drawing, Label, Node } from '../engine';

const LONGEST_LINE = 560;

/**
 * Creates a short text on a dark plate. It needs no loaded content, so it can also report that
 * content can't be loaded.
 */
export function makeTip(text: string): Node {
  const tip = new Node('tip');
  const words = new Node('text');
  tip.addChild(words);
  const label = words.addComponent(Label);
  label.fontSize = 27;
  label.string = text;
  if (words.width > LONGEST_LINE) label.string = breakAtPause(text);
  const lines = Math.ceil(words.width / LONGEST_LINE);
  if (lines > 1) {
    // Lines of nearly the same length look better than a full line followed by a short one.
    const width = words.width / lines + label.fontSize;
    label.overflow = 'resizeHeight';
    words.width = width;
  }
  tip.setSize(words.width + 72, Math.max(words.height + 32, 72));
  drawPlate(tip.addComponent(Drawing), tip.width, tip.height);
  return tip;
}

/**
 * Breaks the text after the punctuation mark that is nearest to its middle, so that no word is
 * split.
 */
function breakAtPause(text: string): string {
  const fromMiddle = (end: number) => Math.abs(end - text.length / 2);
  const [pause] = [...text.matchAll(/[，。！？,!?](?=.)/g)]
    .map(({ index }) => index + 1)
    .sort((a, b) => fromMiddle(a) - fromMiddle(b));
  return pause ? `${text.slice(0, pause)}\n${text.slice(pause)}` : text;
}

/** Draws a white rim at the lower edge, the plate itself, and a slight gloss at the top. */
function drawPlate(drawing: Drawing, width: number, height: number): void {
  const [left, bottom] = [-width / 2, -height / 2];
  const plate = (color: Color, x: number, y: number, h: number, radius: number): void => {
    drawing.fillColor = color;
    drawing.roundRect(left + x, bottom + y, width - 2 * x, h, radius).fill();
  };
  plate('#FFFFFF73', 0, -4, height, 32);
  plate('#4B2A4AE0', 0, 0, height, 32);
  plate('#FFFFFF1A', 12, height - 19, 14, 7);
}
