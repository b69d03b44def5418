/*
 * Taps on a test screen and counts in `paid` how many taps buy, to check which ones `strayTaps`
 * takes for a mistake. Each test builds its scene with `shop`, moves the finger or emits pointer
 * events of the host, and compares the count. The screen and `strayTaps` live on between tests, so
 * `beforeEach` clears what the previous test left behind. The tests about slow frames replace
 * `clock.steadyTime` and run frames by hand, because real time and frame time must differ there.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { Button } from '../ui/button';
import { strayTaps } from './stray-taps';

let screen: Screen;
let finger: Finger;
let paid = 0;

beforeAll(async () => {
  screen = await openScreen();
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  finger = screen.finger;
  // Taps are remembered for 0.8 seconds, and the tests share the same places. Without this pause,
  // taps of one test could make the first tap of the next count as stray.
  screen.wait(2);
  paid = 0;
});

/**
 * Creates a button on the left, and above it a window with a price. The button opens the window.
 */
function shop(): { entrance: Node; window: Node; price: Node } {
  const entrance = new Node('entrance').setSize(200, 100).setPosition(200, 500);
  const window = new Node('window').setSize(750, 900).setPosition(375, 500);
  // The price lies at the same height as the entrance, so a second tap at x 200 hits the price
  // once the first has opened the window.
  const price = new Node('price').setSize(700, 100);
  window.active = false;
  window.addChild(price);
  stage.root.addChild(entrance);
  stage.root.addChild(window);
  entrance.addComponent(Button).onTouchEnd = () => {
    window.active = true;
  };
  const button = price.addComponent(Button);
  button.deliberate = true;
  button.onTouchEnd = () => paid++;
  return { entrance, window, price };
}

/** Taps on a point several times, with `gap` seconds from one tap to the next. */
function drum(point: { x: number; y: number }, taps: number, gap: number): void {
  for (let tap = 0; tap < taps; tap++) {
    finger.tap(point);
    // The tap itself takes two frames of 1/60 s, which are part of the gap.
    screen.wait(gap - 2 / 60);
  }
}

it('lets a player buy at once who has opened the window with a single tap', () => {
  shop();
  finger.tap('entrance').tap({ x: 500, y: 500 });
  expect(paid).toBe(1);
});

it('buys nothing if a price only passes under the finger while its window moves to its place', () => {
  const { window } = shop();
  finger.tap('entrance');
  strayTaps.noteWindowMoving(window, true);
  finger.tap({ x: 500, y: 500 });
  expect(paid).toBe(0);
  strayTaps.noteWindowMoving(window, false);
  // The refused tap is remembered without a button, and a deliberate button accepts nothing within
  // 0.48 s of such a tap nearby.
  screen.wait(0.5);
  finger.tap({ x: 500, y: 500 });
  expect(paid).toBe(1);
});

// All gaps are below the pause of 0.48 s, so each refused tap makes the next one stray too, even
// when the opening click is older than 0.8 s.
it.each([0.17, 0.3, 0.45])('buys nothing for a thumb that keeps tapping every %d s', (gap) => {
  shop();
  drum({ x: 200, y: 500 }, 12, gap);
  expect(paid).toBe(0);
  screen.wait(0.5);
  finger.tap({ x: 200, y: 500 });
  expect(paid).toBe(1);
});

it.each([
  { frame: 100, gap: 450, sold: 0 },
  { frame: 300, gap: 450, sold: 0 },
  { frame: 300, gap: 900, sold: 5 },
])(
  'on a phone with frames of $frame ms, a thumb that keeps tapping every $gap ms buys $sold times',
  (phone) => {
    shop();
    const { events } = screen.host;
    const now = vi.spyOn(clock, 'steadyTime');
    for (let time = 0; time < 6 * phone.gap; time += 10) {
      now.mockReturnValue(time);
      if (time % phone.frame === 0) clock.runFrameAt(time);
      // Taps come at 20, 470, 920 ms and so on, always between two frames. With a gap of 900 ms,
      // the first of six taps opens the window and the other five buy, because each previous tap
      // is older than 0.8 s.
      if (time % phone.gap !== 20) continue;
      // The host counts y from the top, the stage from the bottom.
      events.emit('pointer-down', 1, 200, stage.size.height - 500);
      events.emit('pointer-up', 1, 200, stage.size.height - 500);
    }
    now.mockRestore();
    expect(paid).toBe(phone.sold);
  },
);

it.each([
  { work: 'a long frame', frames: [{ told: 16, begun: 16 }] },
  // After long work between two frames, browsers give the first frame a timestamp from before the
  // work, and deliver the touches only after the second frame.
  {
    work: 'long work between two frames',
    frames: [
      { told: 16, begun: 900 },
      { told: 905, begun: 910 },
    ],
  },
])('buys nothing by a double tap whose second half had to wait for $work', ({ frames }) => {
  shop();
  const { events } = screen.host;
  const now = vi.spyOn(clock, 'steadyTime').mockReturnValue(0);
  const tap = (secondsAgo: number): void => {
    events.emit('pointer-down', 1, 200, stage.size.height - 500, secondsAgo);
    events.emit('pointer-up', 1, 200, stage.size.height - 500, secondsAgo);
  };
  clock.runFrameAt(0);
  tap(0);
  for (const { told, begun } of frames) {
    now.mockReturnValue(begun);
    clock.runFrameAt(told);
  }
  // The next tap arrives at 916 ms but is 650 ms old, so it happened 0.266 s after the first.
  // Judged by its arrival, it would be later than 0.8 s and would buy.
  now.mockReturnValue(916);
  // The finger came down again early during the long work, but the game receives this tap only now.
  tap(0.65);
  now.mockRestore();
  expect(paid).toBe(0);
});

it.each([0.3, 0.4])(
  'clicks nothing on a new page for a thumb that keeps tapping every %d s',
  (gap) => {
    const { entrance, window: page, price } = shop();
    // An ordinary button refuses a second tap for only 0.35 s. The gap of 0.4 s therefore tests
    // that a turned page extends this to 0.8 s.
    price.component(Button).deliberate = false;
    entrance.on('clicked', () => strayTaps.notePageTurned(page));
    drum({ x: 200, y: 500 }, 2, gap);
    expect(paid).toBe(0);
    finger.tap({ x: 500, y: 500 });
    expect(paid).toBe(1);
  },
);

it('buys nothing before the player can have seen a window that opened by itself', () => {
  const { window } = shop();
  window.active = true;
  strayTaps.noteSurprise(window);
  // These taps take 0.75 s, just less than the 0.8 s that a player needs to see the window. The
  // next tap is far from them, so only the newness of the window can stop it.
  drum({ x: 500, y: 500 }, 3, 0.25);
  finger.tap({ x: 100, y: 500 });
  expect(paid).toBe(0);
  screen.wait(0.1);
  finger.tap({ x: 300, y: 500 });
  expect(paid).toBe(1);
});

it('on a slow phone, measures the time to see a new window in real seconds, from when it is visible', () => {
  const { window } = shop();
  const { events } = screen.host;
  const now = vi.spyOn(clock, 'steadyTime');
  let time = 0;
  const soldAfter = (milliseconds: number): number => {
    for (const end = time + milliseconds; time < end; ) {
      time += 50;
      now.mockReturnValue(time);
      if (time % 400 === 0) clock.runFrameAt(time);
    }
    events.emit('pointer-down', 1, 500, stage.size.height - 500);
    events.emit('pointer-up', 1, 500, stage.size.height - 500);
    return paid;
  };
  soldAfter(2000);
  window.active = true;
  // Frames begin at 2400 and 2800 ms, so the window counts as visible from 2.8 s. The tap at 3.5 s
  // comes only 0.7 s later.
  strayTaps.noteSurprise(window);
  // The next frame draws the window. It is visible when the frame after that begins.
  expect(soldAfter(1500)).toBe(0);
  // At 4.45 s the window has been visible for 1.65 s, and the refused tap is 0.95 s old and thus
  // forgotten.
  expect(soldAfter(950)).toBe(1);
  now.mockRestore();
});

it('lets a player buy at once on a page whose opening was no surprise', () => {
  const { window: page } = shop();
  page.active = true;
  strayTaps.noteSurprise(page);
  // This must follow `noteSurprise`, because it deletes the surprise that was noted for the page.
  strayTaps.notePageTurned(page);
  finger.tap({ x: 500, y: 500 });
  expect(paid).toBe(1);
});

it('ignores a thumb that keeps tapping while a window opens under it', () => {
  const { window, price } = shop();
  price.component(Button).deliberate = false;
  drum({ x: 500, y: 500 }, 2, 0.2);
  window.active = true;
  strayTaps.noteSurprise(window);
  drum({ x: 500, y: 500 }, 3, 0.2);
  expect(paid).toBe(0);
  // A player who has seen the window and taps elsewhere needn't wait.
  finger.tap({ x: 300, y: 500 });
  expect(paid).toBe(1);
  // If the player hasn't tapped recently, taps are ignored only for the short time that it takes to
  // react to the new window.
  screen.wait(1);
  strayTaps.noteSurprise(window, true);
  finger.tap({ x: 300, y: 500 });
  expect(paid).toBe(1);
  screen.wait(0.25);
  finger.tap({ x: 500, y: 500 });
  expect(paid).toBe(2);
});

it("ignores taps on the host's first picture, and a thumb that keeps tapping when the picture goes", () => {
  const { window, price } = shop();
  price.component(Button).deliberate = false;
  window.active = true;
  stage.isCovered = true;
  screen.wait(1);
  drum({ x: 500, y: 500 }, 5, 0.3);
  stage.isCovered = false;
  drum({ x: 500, y: 500 }, 2, 0.3);
  expect(paid).toBe(0);
  finger.tap({ x: 300, y: 500 });
  expect(paid).toBe(1);
});

it('lets a player buy repeatedly at a price that was already visible, but only once by a double tap', () => {
  const { window } = shop();
  window.active = true;
  drum({ x: 500, y: 500 }, 2, 0.3);
  expect(paid).toBe(1);
  // Only a tap that has clicked blocks the next one, for 0.48 s. At a gap of 0.3 s every second
  // tap buys, which makes three of six.
  drum({ x: 500, y: 500 }, 4, 0.3);
  expect(paid).toBe(3);
});

it('accepts a tap at a place where a list was dragged just before', () => {
  const { window } = shop();
  window.active = true;
  // The drag covers 200 units, more than the 40 up to which a touch is remembered as a tap.
  // Otherwise it could block the tap that follows.
  finger.drag({ x: 500, y: 500 }, { x: 500, y: 300 }).tap({ x: 500, y: 500 });
  expect(paid).toBe(1);
});
