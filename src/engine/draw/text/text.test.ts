/*
 * Checks how texts are broken and cut, how labels size their nodes and share pixels, and how tags
 * are parsed. The layout and parser tests mostly call the functions directly, while the label
 * tests put nodes on the stage of one screen that is opened before the first test. Sizes are
 * expected at once, but textures are read after `screen.wait(0)`, which gives the labels time to
 * paint.
 */
import { type Sprite, Texture } from 'pixi.js';
import { beforeAll, describe, expect, it } from 'vitest';
import { openScreen, type Screen } from '../../host/node/open-screen';
import { Node } from '../../scene/node';
import { stage } from '../../stage';
import { Label } from './label';
import { parseTags } from './parse-tags';
import { RichText } from './rich-text';
import { layOutText } from './text-layout';

let screen: Screen;

beforeAll(async () => {
  screen = await openScreen();
});

function show(props: Partial<Label>, width = 0, height = 0): Label {
  const label = Object.assign(new Label(), props);
  new Node('label').setSize(width, height).attach(label);
  label.node.parent = stage.root;
  return label;
}

describe('lines', () => {
  const style = {
    fontFamily: 'Lane Round',
    fontSize: 10,
    color: '#FFFFFF',
    bold: false,
    outline: null,
    drop: 0,
  } as const;
  const limits = { width: 60, height: 1000, wrap: true, lineHeight: 0 };

  // Seven characters first break into six and one. A last line narrower than 25 counts as too
  // short, so the width shrinks to 50 (five and two) and then to 40 (four and three). With a
  // height of 20, the second line would end at 25, so the first one gets the ellipsis.
  it.each<[string, string, Partial<typeof limits>, string[]]>([
    ['break between any two characters', '一二三四五六七八九十', {}, ['一二三四五六', '七八九十']],
    ['leave no character alone', '一二三四五六七', {}, ['一二三四', '五六七']],
    ['never begin with a closing mark', '一二三四五六，七八', {}, ['一二三四五', '六，七八']],
    ['never end with an opening mark', '一二三四五“七八”', {}, ['一二三四五', '“七八”']],
    ['keep words and numbers whole', '再等等 3,000,000 秒', {}, ['再等等', '3,000,000 秒']],
    ['break what is longer than a line', 'WWWWWWWWWW', {}, ['WWWWWW', 'WWWW']],
    ['end where the writer ends them', '一\n\n二', {}, ['一', '', '二']],
    ['are cut where the height ends', '一二三四五六七八', { height: 20 }, ['一二三四五…']],
    ['are cut between whole characters', '一二三四👩\u200d🍳五', { wrap: false }, ['一二三四…']],
    ['are cut when they may not wrap', '一二三四五六七八', { wrap: false }, ['一二三四五…']],
  ])('%s', (_, text, special, lines) => {
    const layout = layOutText([{ text, style }], { ...limits, ...special }, style);
    const found = layout.lines.map(({ runs }) => runs.map((run) => run.text).join(''));
    expect(found).toEqual(lines);
    expect(layout.width).toBeLessThanOrEqual(60.1);
    // None of the inputs contains an ellipsis, so one in the result proves that something was cut.
    expect(layout.showsWholeText).toBe(!found.join('').includes('…'));
  });
});

describe('labels', () => {
  it('give their node the right size at once', () => {
    const label = show({ string: '一二三', fontSize: 20 });
    const { node } = label;
    const heard: number[] = [];
    // Added after the label has its first size, so it hears just the two changes below: five
    // characters are 100 wide at size 20 and 200 at size 40.
    node.on('size-changed', () => heard.push(Math.round(node.width)));
    label.string = '一二三四五';
    label.fontSize = 40;
    expect([heard, node.height]).toEqual([[100, 200], 50]);

    // Three characters of size 20 fit into 60, which makes two lines of 25. At a width of 100, one
    // line is enough.
    const text = show({ string: '一二三四五', fontSize: 20, overflow: 'resizeHeight' }, 60, 7);
    expect([text.node.width, text.node.height]).toEqual([60, 50]);
    text.node.width = 100;
    expect(text.node.height).toBe(25);

    const fixed = show({ string: '一二三四五', fontSize: 40, overflow: 'shrink' }, 100, 50);
    expect([fixed.node.width, fixed.node.height]).toEqual([100, 50]);
  });

  it('cut off words that don’t fit at the smallest size, but never a part of a number', () => {
    const isWhole = (string: string) =>
      show({ string, fontSize: 26, overflow: 'shrink', smallestSize: 20 }, 40, 40).showsWholeText;
    // At size 20, the first text needs two lines, together 50 high, and so exceeds 40. The others
    // contain numbers, which must stay whole even in this narrow box.
    const texts = ['一二三四', '×1,090', '12/340', '1234天'];
    expect(texts.map(isWhole)).toEqual([false, true, true, true]);
  });

  it('share the pixels of equal texts, and keep them when another label changes or is destroyed', () => {
    const [first, second, third] = [1, 2, 3].map(() => show({ string: '同样' }));
    const texture = (label?: Label) => label?.node.view.children[0] as { texture?: unknown };
    screen.wait(0);
    // Keeps the texture itself, because the sprite may show another one later.
    const { texture: shared } = texture(first);
    expect([texture(second).texture, texture(third).texture]).toEqual([shared, shared]);
    // The pixels have several users here, so the changed text must not be painted over them.
    first!.string = '别的';
    second!.node.destroy();
    screen.wait(0);
    expect(texture(third).texture).toBe(shared);
    expect(texture(first).texture).not.toBe(shared);
  });

  it('lose their pixels when many others are hidden after them, and get them back when they are shown', () => {
    // Each string is different, so that no two of these labels share pixels. There must be more
    // labels than may keep their pixels while hidden.
    const labels = Array.from({ length: 200 }, (_, index) => show({ string: `${index}` }));
    const [oldest, newest] = [labels[0]!, labels.at(-1)!];
    const isPainted = ({ node }: Label) =>
      (node.view.children[0] as Sprite).texture !== Texture.EMPTY;
    screen.wait(0);
    for (const { node } of labels) node.active = false;
    screen.wait(0);
    expect([oldest, newest].map(isPainted)).toEqual([false, true]);
    oldest.node.active = true;
    screen.wait(0);
    expect(isPainted(oldest)).toBe(true);
  });
});

describe('tags', () => {
  const gold = { color: '#FFA62B' };
  // A closing tag removes just its own look, so `</b>` leaves the size in force although
  // `<size=9>` was opened later. Without an opening tag it vanishes. Entities are decoded after
  // the tags are found, so `&lt;b&gt;` stays text.
  it.each<[string, [string, object][]]>([
    [
      '得<color=#FFA62B>三<b>颗</b></color>星',
      [
        ['得', {}],
        ['三', gold],
        ['颗', { ...gold, bold: true }],
        ['星', {}],
      ],
    ],
    ['<size=30>大', [['大', { size: 30 }]]],
    ['一<br/>二</b>', [['一\n二', {}]]],
    ['我 <3 你 <i>a</i> &lt;b&gt;', [['我 <3 你 <i>a</i> <b>', {}]]],
    ['<color=red>红<size=x>', [['<color=red>红<size=x>', {}]]],
    [
      '<b><size=9>一</b>二</size>三',
      [
        ['一', { bold: true, size: 9 }],
        ['二', { size: 9 }],
        ['三', {}],
      ],
    ],
  ])('%s', (text, stretches) => {
    expect(parseTags(text).map(({ text, look }) => [text, look])).toEqual(stretches);
  });

  it('make a rich text wider where letters are larger', () => {
    const node = new Node('rich');
    node.parent = stage.root;
    node.addComponent(RichText).string = '<size=52>一</size>二';
    // The tagged character is 52 wide, and the other adds 26 at the label's own size.
    expect(node.width).toBeCloseTo(78, 1);
    screen.wait(0);
  });
});
