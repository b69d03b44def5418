/*
 * Attaches a 750 x 1090 room to screens of four shapes and measures where FitScreen puts it. The
 * backdrop must cover the screen, and in upright formats the room must stay clear of both bars.
 */
import { expect, it } from 'vitest';
import { Node, stage } from '../../engine';
import { FitScreen } from './fit-screen';

it.each([
  ['a tablet', 927, 1334, 297],
  ['a short phone', 750, 1334, 297],
  ['a long phone', 750, 1667, 297],
  ['a wide window', 2370, 1334, 0],
])(
  'shows the important part of a room between the bars of %s, and fills the rest of the screen',
  (_, width, height, leastBelow) => {
    Object.assign(stage.size, { width, height });
    const screen = new Node('screen').setPosition(width / 2, height / 2);
    const room = new Node('room').setSize(750, 1090);
    const backdrop = new Node('backdrop').setSize(1290, 1900).setPosition(0, -69);
    room.addChild(backdrop);
    const fit = room.addComponent(FitScreen);
    fit.backdrop = backdrop;
    let told = 0;
    fit.onFitScaleChanged = () => told++;
    screen.addChild(room);
    // Attaching comes last, because it enables FitScreen, which fits at once and needs the stage
    // size, backdrop and callback.
    screen.parent = stage.root;

    const wall = backdrop.worldBounds;
    expect(wall.x).toBeLessThanOrEqual(0.01);
    expect(wall.y).toBeLessThanOrEqual(0.01);
    expect(wall.x + wall.width).toBeGreaterThanOrEqual(width - 0.01);
    expect(wall.y + wall.height).toBeGreaterThanOrEqual(height - 0.01);
    // At 2370 wide the backdrop needs a scale of 2370 / 1290 = 1.84, which makes the room about
    // 2000 high, too much for 1334.
    if (width > height) return;
    const shown = room.worldBounds;
    expect(shown.y).toBeGreaterThanOrEqual(leastBelow);
    expect(shown.y + shown.height).toBeLessThanOrEqual(height - 110 + 0.01);
    expect(told).toBe(1);
    screen.destroy();
  },
);
