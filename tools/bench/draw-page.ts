// Runs in the browser, opened by `draw.bench.ts`, and returns the script time of frames in ms.
import { Container, Sprite as PixiSprite, WebGLRenderer } from 'pixi.js';
import { Atlas, clock, Label, Node, Prefab, Sprite, stage, startEngine } from '../../src/engine';
import type { NodeData } from '../../src/engine/assets/format';
import { BrowserHost } from '../../src/engine/host/browser/browser-host';
import { frameTime, frameTimes } from './frame-time';

/**
 * Nodes and plain PixiJS sprites come in this same number, because their times are subtracted from
 * each other.
 */
const SPRITES = 2000;
/**
 * Moves every sprite by one unit on each axis per frame and wraps at 750 and 1334. Index 200
 * starts at (650, 1266) and is at (0, 32) in frame 100.
 */
const place = (index: number, frame: number): [number, number] => [
  (index * 7 + frame) % 750,
  (index * 13 + frame) % 1334,
];

function makeAtlas(): Atlas {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 64;
  const context = canvas.getContext('2d');
  context?.fillRect(0, 0, 30, 30);
  const image = { width: 64, height: 64, resource: canvas };
  return Atlas.from([image], {
    scale: 2,
    frames: { dot: { page: 0, x: 0, y: 0, width: 32, height: 32, slice: [4, 4, 4, 4] } },
  });
}

/** 301 nodes with what screens are made of: pictures, texts, buttons, rows. */
const shelfOfCards: NodeData = {
  name: 'shelf',
  width: 700,
  height: 1000,
  components: [['Layout', { type: 'grid', columns: 5 }]],
  children: Array.from({ length: 60 }, (_, index) => ({
    name: `card${index}`,
    width: 120,
    height: 80,
    components: [['Sprite', { frame: { $frame: 'dot' }, type: 'sliced' }]],
    children: [
      { name: 'icon', components: [['Sprite', { frame: { $frame: 'dot' } }]] },
      { name: 'name', components: [['Label', { string: `card ${index}` }]] },
      {
        name: 'buy',
        width: 90,
        height: 30,
        components: [['Sprite', { frame: { $frame: 'dot' }, type: 'sliced' }], ['Button']],
        children: [{ name: 'price', components: [['Label', { string: '25' }]] }],
      },
    ],
  })),
};

async function measure(): Promise<Record<string, number>> {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  await startEngine(new BrowserHost({ canvas, name: 'bench' }));
  const dot = makeAtlas().frame('dot');
  if (!dot) throw new Error('No frame.');
  const found: Record<string, number> = {};
  const step = (): void => clock.step(1 / 60);

  const makeSprites = (count: number): Node[] =>
    Array.from({ length: count }, (_, index) => {
      const node = new Node().setPosition(...place(index, 0)).setSize(4, 4);
      node.addComponent(Sprite).frame = dot;
      node.parent = stage.root;
      return node;
    });

  const nodes = makeSprites(SPRITES);
  // Takes the first step with the new nodes outside the timing, so that the figure is for a scene
  // in which nothing changes.
  step();
  found.still = await frameTime(step);

  // Positions reach up to 750 by 1334, and the container's scale of 0.2 brings them to 150 by
  // 266.8, so this size holds them all.
  const pixi = new WebGLRenderer();
  await pixi.init({ width: 150, height: 267, antialias: true });
  const root = new Container({ scale: 0.2 });
  const plain = Array.from({ length: SPRITES }, () => {
    const sprite = new PixiSprite(dot.texture);
    sprite.anchor.set(0.5);
    sprite.setSize(4, 4);
    root.addChild(sprite);
    return sprite;
  });
  // Uses the same positions as `moveNodes`, but renders directly with PixiJS, without the engine's
  // clock or nodes.
  const movePlain = (frame: number): void => {
    for (let i = 0; i < SPRITES; i++) plain[i]?.position.set(...place(i, frame));
    pixi.render({ container: root });
  };
  const moveNodes = (frame: number): void => {
    for (let i = 0; i < SPRITES; i++) nodes[i]?.setPosition(...place(i, frame));
    step();
  };
  // The first visit lets the engine optimise both.
  await frameTimes(movePlain, moveNodes);
  // The results come in the order of the arguments, so the plain sprites must stay first.
  [found.pixi = 0, found.moving = 0] = await frameTimes(movePlain, moveNodes);
  // The nodes must be gone before the labels are timed, since `step` would otherwise include 2,000
  // sprites in that figure.
  for (const node of nodes) node.destroy();

  const cards = new Prefab(shelfOfCards, 'cards', { frame: () => dot, asset: () => null });
  // The instance gets no parent and the clock isn't stepped, so this covers only building the tree
  // and taking it down.
  found.making = await frameTime(() => cards.instantiate().destroy());

  const labels = Array.from({ length: 50 }, (_, index) => {
    const node = new Node().setPosition(...place(index, 0));
    const label = node.addComponent(Label);
    label.outline = { color: '#4B2A4A', width: 2.5 };
    node.parent = stage.root;
    return label;
  });
  // The frame number is part of the text, so each label gets a new string in every frame. In frame
  // 61 label 3 shows "12:3:1", which it last showed in frame 1.
  found.labels = await frameTime((frame) => {
    for (const [index, label] of labels.entries()) label.string = `12:${index}:${frame % 60}`;
    step();
  });
  return found;
}

// Stores the promise, not the figures: a reader has to await it, and also learns from it when the
// measurement fails.
window.found = measure();
