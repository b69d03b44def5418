/*
 * Tests what sprites, masks, drawings, frames and snapshots put on a screen that really draws.
 * Nearly every test builds nodes at one fixed point of the stage, reads the pixels at four points
 * around it, and compares them as a string of colour letters, in which a dot means that nothing is
 * drawn there. The screen and the stage are shared by the tests, so the stage is emptied before
 * each one, and a test that changes a shared setting or destroys a frame has to leave the shared
 * ones usable.
 */
import { queryObjects } from 'node:v8';
import { createCanvas } from '@napi-rs/canvas';
import { Texture } from 'pixi.js';
import { beforeAll, beforeEach, expect, it } from 'vitest';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { colorParts, greyOut } from './color';
import { Drawing } from './drawing';
import { Frame } from './frame';
import { FrameAnimation } from './frame-animation';
import { Mask } from './mask';
import { RemoteSprite, remotePictures } from './remote-sprite';
import { takeSnapshot } from './snapshot';
import { Sprite } from './sprite';
import { colorsAt, createTestFrame } from './test-colors';

let screen: Screen;

beforeAll(async () => {
  screen = await openScreen({ width: 750, height: 1334 });
});

beforeEach(() => {
  stage.root.destroyAllChildren();
});

const middle = { x: 300, y: 300 };

/**
 * The properties are assigned before the sprite is attached, so a test also covers values that
 * were set while the sprite had no node. The node is centred on `middle`: with the default size of
 * 80 its edges are 40 away, so corners at 35 lie just inside and corners at 45 just outside.
 */
function show(props: Partial<Sprite>, width = 80, height = 80): Sprite {
  const node = new Node('shown').setPosition(middle.x, middle.y).setSize(width, height);
  const sprite = Object.assign(new Sprite(), props);
  node.attach(sprite);
  node.parent = stage.root;
  return sprite;
}

/**
 * Returns four points around the middle: upper left, upper right, lower left and lower right. Each
 * point is `far` away from the middle along both axes.
 */
const corners = (far: number) =>
  [
    [-far, far],
    [far, far],
    [-far, -far],
    [far, -far],
  ].map(([x = 0, y = 0]) => [middle.x + x, middle.y + y] as const);

const four = createTestFrame(['rg', 'bw']);
/**
 * Three cells of 10 make a picture of 30 by 30. Sliced to 80, the red border must stay 10 wide and
 * the blue must reach 30 from the middle, so 24 is blue and 32 is red. Plain stretching would end
 * the blue at about 13.
 */
const framed = createTestFrame(['rrr', 'rbr', 'rrr'], 10, { slice: [10, 10, 10, 10] });
/**
 * The stored pixels are 30 wide but the picture counts as 10, so 10 hang over on each side. Sliced
 * on a node of 80, the overhang stays 10 and reaches 50 from the middle. Stretched, it grows
 * eightfold. The point at 45 is therefore red in both cases.
 */
const hanging = createTestFrame(['rrr', 'rbr', 'rrr'], 10, {
  slice: [10, 10, 10, 10],
  trim: [-10, -10, 10, 10],
});

// The number is the distance passed to `corners`. A question mark stands for a colour without a
// letter of its own: a red tint turns green and blue into black, but white into red. In the tiled
// case, the upper left point is 15 from the left and from the top, which is the second cell of a
// tile of 20 in both directions, so it is white. The clock starts at the top and runs clockwise
// for three quarters, so the upper left stays empty.
it.each<[string, Partial<Sprite>, number, string]>([
  ['stretches', { frame: four }, 35, 'rgbw'],
  ['ends at the size of its node', { frame: four }, 45, '....'],
  ['mirrors', { frame: four, flipX: true }, 35, 'grwb'],
  ['tints', { frame: four, color: '#FF0000' }, 35, 'r??r'],
  ['loses its colours', { frame: four, grey: true }, 35, '???w'],
  ['keeps borders that are sliced', { frame: framed, type: 'sliced' }, 24, 'bbbb'],
  ['keeps borders at their width', { frame: framed, type: 'sliced' }, 32, 'rrrr'],
  ['lets shadows hang over', { frame: hanging, type: 'sliced' }, 45, 'rrrr'],
  ['stretches what hangs over', { frame: hanging }, 45, 'rrrr'],
  ['repeats', { frame: four, type: 'tiled' }, 25, 'wbgr'],
  ['fills from the left', { frame: four, type: 'filled', fillRange: 0.5 }, 35, 'r.b.'],
  [
    'fills from above',
    { frame: four, type: 'filled', fillType: 'vertical', fillStart: 1, fillRange: -0.5 },
    35,
    'rg..',
  ],
  [
    'fills like a clock',
    { frame: four, type: 'filled', fillType: 'radial', fillStart: 0.25, fillRange: -0.75 },
    35,
    '.gbw',
  ],
  ['shows nothing without a frame', { type: 'sliced' }, 35, '....'],
])('a sprite %s', (_, props, far, colors) => {
  show(props);
  expect(colorsAt(screen, corners(far))).toBe(colors);
});

it('a sprite accepts changes at any time, even after its node is destroyed', () => {
  const sprite = show({ frame: four, sizeMode: 'raw' });
  expect([sprite.node.width, sprite.node.height]).toEqual([20, 20]);
  sprite.sizeMode = 'custom';
  sprite.node.setSize(80, 80);
  // Ends with 'simple', so the colours expected below are those of a plainly stretched picture,
  // and anything left over from the other types would show.
  for (const type of ['filled', 'tiled', 'sliced', 'simple'] as const) sprite.type = type;
  sprite.grey = true;
  sprite.grey = false;
  expect(colorsAt(screen, corners(35))).toBe('rgbw');
  sprite.enabled = false;
  expect(colorsAt(screen, corners(35))).toBe('....');
  sprite.node.destroy();
  // From here on the sprite has no living node. The setters must neither throw nor bring the
  // picture back.
  sprite.frame = framed;
  sprite.type = 'filled';
  sprite.enabled = true;
  expect(colorsAt(screen, corners(35))).toBe('....');
});

it('a frame that is destroyed too early leaves an empty place', () => {
  // Uses a frame of its own, because destroying the shared `four` would empty the sprites of later
  // tests.
  const lent = createTestFrame(['rg', 'bw']);
  const sprite = show({ frame: lent });
  expect(colorsAt(screen, corners(35))).toBe('rgbw');
  lent.destroy();
  // `Frame.destroy` sets `picture.changed` only for dynamic textures, so the change is announced
  // here through the node.
  sprite.node.markChanged();
  expect(colorsAt(screen, corners(35))).toBe('....');
});

// The mask reaches 40 from the middle, so 37 is inside the rectangle and 50 outside. The ellipse
// has a radius of 40, but a corner at 37 is about 52 away from the middle, so it is hidden too.
it.each<[string, (mask: Mask) => void, string, string]>([
  ['its rectangle', () => {}, 'rgbw', '....'],
  ['an ellipse', (mask) => Object.assign(mask, { shape: 'ellipse' }), '....', '....'],
  ['all but its rectangle', (mask) => Object.assign(mask, { inverted: true }), '....', 'rgbw'],
  [
    'all but what is drawn',
    (mask) => {
      // Both upper right points, at 37 and at 50, lie where the two rectangles overlap. The
      // overlap must count as covered, not cancel out, so the inverted mask hides that corner at
      // both distances.
      Object.assign(mask, { shape: 'drawing', inverted: true });
      mask.roundRect(0, 0, 60, 60, 5).fill().roundRect(10, 10, 60, 60, 5).fill();
    },
    'r.bw',
    'r.bw',
  ],
])('a mask shows %s, and lets touches through at the same points', (_, set, inside, outside) => {
  // At 120 the picture reaches 60 from the middle, so the points at 50 are empty only if the mask
  // hides them.
  const { node } = show({ frame: four }, 120, 120);
  const window = new Node('window').setPosition(middle.x, middle.y).setSize(80, 80);
  window.parent = stage.root;
  set(window.addComponent(Mask));
  node.parent = window;
  node.setPosition(0, 0);
  for (const [far, colors] of [
    [37, inside],
    [50, outside],
  ] as const) {
    const points = corners(far);
    expect(colorsAt(screen, points)).toBe(colors);
    // `clip` expects points in the window's own space, so the window's position is subtracted.
    const felt = points.map(([x, y]) => window.clip?.(x - middle.x, y - middle.y));
    expect(felt).toEqual([...colors].map((color) => color !== '.'));
  }
  window.component(Mask).enabled = false;
  expect([colorsAt(screen, corners(50)), window.clip]).toEqual(['rgbw', null]);
});

it('shapes are drawn with y pointing up', () => {
  const node = new Node('drawing').setPosition(middle.x, middle.y);
  node.parent = stage.root;
  const drawing = node.addComponent(Drawing);
  drawing.fillColor = '#FF0000';
  drawing.rect(0, 0, 40, 40).fill();
  drawing.fillColor = '#0000FF';
  drawing.rect(-40, -40, 40, 40).fill();
  // The lower left corner of the red square is the middle, so it fills the upper right. Red also
  // survives the later change of `fillColor`, because `fill` reads the colour when it is called.
  expect(colorsAt(screen, corners(35))).toBe('.rb.');
});

it('plays frames, once or in a loop', () => {
  const frames = ['rr', 'gg', 'bb'].map((row) => createTestFrame([row, row]));
  const sprite = show({});
  const animation = sprite.node.addComponent(FrameAnimation);
  const seenAfter = (seconds: number) => {
    screen.wait(seconds);
    return frames.indexOf(sprite.frame as Frame);
  };
  animation.play({ frames, rate: 10 });
  // The first wait is half a frame, so each sample falls in the middle of a frame, away from
  // rounding. The times 0.05, 0.15, 0.25 and 0.35 give the indexes 0, 1, 2 and 3. The last is held
  // at 2 when played once, and wraps to 0 in a loop.
  expect([0.05, 0.1, 0.1, 0.1].map(seenAfter)).toEqual([0, 1, 2, 2]);
  animation.play({ frames, rate: 10, loop: true });
  expect([0.05, 0.1, 0.1, 0.1].map(seenAfter)).toEqual([0, 1, 2, 0]);
  animation.stop();
  // Had the loop gone on, 0.45 seconds would give index 4 and so frame 1.
  expect(seenAfter(0.1)).toBe(0);
});

it('takes snapshots of the screen and of nodes that are not on it', () => {
  const apart = new Node('apart').setSize(40, 40);
  apart.addComponent(Sprite).frame = four;
  const small = takeSnapshot(apart);
  const sprite = show({ frame: small });
  expect([small.width, colorsAt(screen, corners(35))]).toEqual([40, 'rgbw']);

  const whole = takeSnapshot();
  // Hides the original, so that the colours can only come from the snapshot of the whole screen.
  sprite.node.active = false;
  const copy = new Node('copy').setPosition(stage.size.width / 2, stage.size.height / 2);
  copy.addComponent(Sprite).frame = whole;
  copy.parent = stage.root;
  expect(colorsAt(screen, corners(35))).toBe('rgbw');
  whole.destroy();
  // No node is marked as changed here, because destroying a snapshot announces the change by
  // itself.
  expect(colorsAt(screen, corners(35))).toBe('....');
  sprite.node.active = true;
  expect(colorsAt(screen, corners(35))).toBe('rgbw');
});

it('keeps nothing of a destroyed snapshot in memory', () => {
  const texturesAfterSnapshot = () => {
    const snapshot = takeSnapshot();
    const { node } = show({ frame: snapshot });
    screen.wait(0.1);
    node.destroy();
    snapshot.destroy();
    screen.wait(0.1);
    // Counts the textures that survive a full garbage collection. The total itself doesn't matter:
    // the first run also creates whatever is made once and kept, and the second must not add to
    // it.
    return queryObjects(Texture);
  };
  expect(texturesAfterSnapshot()).toBe(texturesAfterSnapshot());
});

it('releases pictures that arrive after another one was requested, or after the node was destroyed', async () => {
  const returned: string[] = [];
  const waiting = new Map<string, () => void>();
  remotePictures.load = (url) =>
    new Promise((resolve) => {
      const frame = createTestFrame(['r']);
      waiting.set(url, () => resolve(Object.assign(frame, { name: url })));
    });
  remotePictures.release = (frame) => returned.push(frame.name);
  const arrive = async (url: string): Promise<void> => {
    waiting.get(url)?.();
    // `setImmediate` runs after the pending promise callbacks, so the sprite has handled the
    // picture before the test goes on.
    await new Promise((resolve) => setImmediate(resolve));
  };
  const node = new Node('remote');
  const sprite = node.addComponent(RemoteSprite);
  sprite.urlPath = 'old';
  sprite.urlPath = 'new';
  await arrive('new');
  await arrive('old');
  expect([sprite.frame?.name, returned]).toEqual(['new', ['old']]);
  sprite.urlPath = 'late';
  node.destroy();
  await arrive('late');
  expect(returned).toEqual(['old', 'new', 'late']);
});

it('greys a picture in the same way as a text, and keeps its transparency', () => {
  const colors = ['#E05A2B', '#3C8F4E', '#2A4BC0', '#F3D9A4', '#101018'] as const;
  const canvas = createCanvas(colors.length, 2);
  const context = canvas.getContext('2d');
  for (const [x, color] of colors.entries()) {
    context.fillStyle = color;
    context.fillRect(x, 0, 1, 1);
    // The suffix is an alpha of 128. This row checks that `greyCopy`, which makes the picture
    // opaque for blending, gives the transparency back.
    context.fillStyle = `${color}80`;
    context.fillRect(x, 1, 1, 1);
  }
  const image = { width: canvas.width, height: canvas.height, resource: canvas };
  const { grey } = Frame.fromImage('colours', image, { scale: 1 });
  const copy = (grey.texture.source.resource as unknown as typeof canvas).getContext('2d');
  for (const [x, color] of colors.entries()) {
    // The reference is calculated, while the picture is greyed by blending, so small differences
    // are allowed. For example, '#101018' becomes 30, 24, 30.
    const { rgb } = colorParts(greyOut(color));
    for (const [y, alpha] of [255, 128].entries()) {
      const seen = [...copy.getImageData(x, y, 1, 1).data];
      const wanted = [rgb >> 16, (rgb >> 8) & 255, rgb & 255, alpha];
      const error = Math.max(...seen.map((value, index) => Math.abs(value - (wanted[index] ?? 0))));
      expect(error, `${color} with alpha ${alpha}`).toBeLessThan(6);
    }
  }
});

it('halves a picture that is longer than the GPU allows', () => {
  const { longestSide } = stage.gpu;
  // The limit is read when the page is made, so it is lowered just for that and then restored for
  // the other tests. The picture is 300 pixels long, and 300 / 100 needs two halvings, which
  // leaves 75. The resolution is divided by the same 4, so the width in design units stays 300.
  stage.gpu.longestSide = 100;
  const frame = createTestFrame(['rrrrrggggg', 'bbbbbwwwww'], 30);
  stage.gpu.longestSide = longestSide;
  expect([frame.texture.source.pixelWidth, frame.width]).toEqual([75, 300]);
  show({ frame });
  expect(colorsAt(screen, corners(35))).toBe('rgbw');
});
