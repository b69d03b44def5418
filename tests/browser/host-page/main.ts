import { Drawing, host, Node, stage, startEngine } from '../../../src/engine';
import { BrowserHost } from '../../../src/engine/host/browser/browser-host';

/** A white page with a red square that follows the finger, and the host for the test to ask. */
const canvas = document.querySelector('canvas') as HTMLCanvasElement;
await startEngine(new BrowserHost({ canvas, name: 'host-test', background: '#ffffff' }));

const square = new Node('square').setSize(200, 200).setPosition(375, 400);
const red = square.addComponent(Drawing);
red.fillColor = '#ff0000';
red.rect(-100, -100, 200, 200).fill();
square.parent = stage.root;
square.on('touch-move', ({ delta }) => {
  square.setPosition(square.x + delta.x, square.y + delta.y);
});

Object.assign(window, { game: { ready: true }, host: host(), square });
