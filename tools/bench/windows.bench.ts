/*
 * Measures how long windows take to open, to draw a frame at rest and to draw a frame while a list
 * scrolls. All work happens while the module loads: one shared run reopens each window in turn,
 * and the three lists of times fill up along the way. Only after the run has closed are these
 * lists reduced to the slowest window of each kind, so the exported functions merely hand out
 * finished results.
 */
import '../../src/engine/host/node/environment';
import { ScrollView } from '../../src/engine';
import type { AnyViewController } from '../../src/ui';
import { controllersByWindow } from '../../tests/support/controllers-by-window';
import { startWithEvent } from '../../tests/support/quiet-player';
import { sampleParameterFor } from '../../tests/support/window-samples';
import { type Measurements, ms, timeOf } from './measure';
import { timeOfFrame } from './time-of-frame';

/** Seconds until a window's opening animation has ended. */
const OPENING_SECONDS = 2;
/** Pixels that a list moves in each frame, as after a strong swipe. */
const SCROLL_SPEED = 30;

type Times = (readonly [window: string, milliseconds: number])[];
const opening: Times = [];
const atRest: Times = [];
const scrolling: Times = [];

const run = await startWithEvent('all', 20);

/** Builds the window again and waits for its first frame. */
async function reopen(window: AnyViewController, sample: unknown): Promise<void> {
  let isDone = false;
  window.destroyView();
  window.showView(sample as never, () => {
    isDone = true;
  });
  // Either signal ends the wait: the callback, or a view that has already become active.
  await run.runUntil(() => isDone || window.view?.isActive());
}

/**
 * Gives an empty list if the window has no valid view. Lists that are hidden or fit their frame,
 * with a maximum offset of 0, are left out because they can't scroll.
 */
function scrollViewsOf({ view }: AnyViewController): ScrollView[] {
  const all = view?.isValid() ? view.node.getComponentsInChildren(ScrollView) : [];
  return all.filter(
    ({ node, maxOffset }) => node.activeInHierarchy && maxOffset.x + maxOffset.y > 0,
  );
}

for (const [name, window] of controllersByWindow()) {
  opening.push([name, await timeOf(() => reopen(window, sampleParameterFor(name)), 4)]);
  // Without this wait, the opening animation would be counted in the time at rest.
  run.screen.wait(OPENING_SECONDS);
  atRest.push([name, await timeOfFrame(120, 4)]);
  for (const list of scrollViewsOf(window)) {
    // A list that can move 1000 pixels down and none sideways gets ceil(1000 / 30) = 34 frames.
    const frames = Math.ceil((list.maxOffset.x + list.maxOffset.y) / SCROLL_SPEED);
    const scroll = (frame: number) =>
      list.scrollTo({ x: frame * SCROLL_SPEED, y: frame * SCROLL_SPEED });
    scrolling.push([`${name}, ${list.node.name}`, await timeOfFrame(frames, 4, scroll)]);
  }
  window.hideView();
  run.screen.wait(1);
}
await run.close();

/** Returns a row that names the slowest window. Its parts are the times of all windows. */
const slowest = (what: string, parts: Times, goal: number) => {
  // On a tie the earlier window stays, because only a greater time replaces it. An empty list
  // would make `reduce` throw, so each list needs at least one entry.
  const [window, time] = parts.reduce((a, b) => (b[1] > a[1] ? b : a));
  return [`${what}: ${window}`, () => ({ ...ms(time, goal), parts })] as const;
};

export const measurements: Measurements = Object.fromEntries([
  slowest('slowest to open', opening, 150),
  slowest('slowest per frame at rest', atRest, 0.5),
  slowest('slowest per frame while scrolling', scrolling, 1),
]);
