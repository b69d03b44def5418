import { Drawing, host, Node, stage, startEngine } from '../../../src/engine';
import { BrowserHost } from '../../../src/engine/host/browser/browser-host';

/**
 * Shows a white page with a red square that follows the finger. The test calls the host through
 * `window`.
 */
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
