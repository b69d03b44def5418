/*
 * Lays out the pictures of one atlas in a grid of eight columns, each with its short name below.
 * The screen is resized to fit the rows first, since the positions depend on that height.
 */
import { Label, Node, Sprite, stage } from '../../../src/engine/index';
import type { Scene } from '../scene';

const COLUMNS = 8;
const GAP = 8;

/**
 * All pictures of an atlas, with their names. `--state` is the path of the atlas, or the end of it.
 */
export const scene: Scene = async ({ root, screen, state, load }) => {
  const atlas = await load('atlas', state);
  const { width } = root;
  const cell = width / COLUMNS;
  // With a width of 640 and 20 pictures, cells are 80 wide and three rows make 240.
  const height = Math.ceil(atlas.frameNames.length / COLUMNS) * cell;
  screen.host.resize(width, height);
  root.setSize(width, height).setPosition(width / 2, stage.size.height / 2);
  const show = (name: string, index: number): void => {
    const node = new Node(name);
    node.parent = root;
    const column = index % COLUMNS;
    const row = Math.floor(index / COLUMNS);
    node.setPosition((column + 0.5) * cell - width / 2, height / 2 - (row + 0.5) * cell);
    const sprite = node.addComponent(Sprite);
    sprite.sizeMode = 'raw';
    sprite.frame = atlas.frame(name);
    // Shrinks large pictures but never enlarges small ones.
    node.setScale(Math.min((cell - GAP) / node.width, (cell - 3 * GAP) / node.height, 1));

    const text = new Node(`${name} text`);
    text.parent = root;
    text.setPosition(node.x, node.y - cell / 2 + GAP);
    const label = text.addComponent(Label);
    Object.assign(label, { fontSize: 10, color: '#5a3a1e', string: name.replace(/^.*\//, '') });
  };
  atlas.frameNames.forEach(show);
};

// Empty, so `--all` skips this scene, which needs an atlas to be named.
scene.shots = [];
