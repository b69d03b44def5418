/*
 * Runs the layer check on source strings held in memory, so the paths needn't exist: one table
 * must give no faults, the other exactly one fault each, with a matching reason.
 */
import { expect, test } from 'vitest';
import { findLayerFaults } from './layers';

// These cases sit just inside the rules: `new Date(seconds)` has an argument, `clock.setTimeout`
// isn't the global function, and `../event` lies directly in `src/events`, so it counts as no
// event's folder.
test.each([
  ['src/ui/view.ts', "import { Node } from '../engine/scene/node'"],
  ['src/board/view/cell.ts', "export * from '../model/item'"],
  ['src/events/race/race.ts', "import { Event } from '../event'"],
  [
    'src/engine/draw/sprite.ts',
    "import { Sprite } from 'pixi.js'; setTimeout(draw, performance.now())",
  ],
  ['src/core/clock.ts', 'new Date(seconds); clock.setTimeout(1); // not Date.now()'],
  ['src/cards/face/card.ts', "import { STARS } from '../../../content/tables/tunables'"],
  ['src/player/save.test.ts', "import { board } from '../../tests/board'; performance.now()"],
])('%s may contain: %s', (file, source) => {
  expect(findLayerFaults(file, source)).toEqual([]);
});

// `Date.now` is a fault even without a call, because the check looks at member access.
test.each([
  ['src/ui/view.ts', "import type { App } from '../app/main'", 'app is above ui'],
  [
    'src/board/model/grid.ts',
    "export { Cell } from '../view/cell'",
    'board/view is above board/model',
  ],
  ['src/core/start.ts', "await import('../rooms/room')", 'rooms is above core'],
  ['src/core/start.ts', "let room: import('../rooms/room').Room", 'rooms is above core'],
  ['src/events/race/race.ts', "import { Dig } from '../dig/dig'", 'another event'],
  ['src/core/start.ts', "import { rows } from '../../content/rows'", 'outside src/'],
  ['src/ui/view.ts', "import { Sprite } from 'pixi.js'", 'Only src/engine'],
  ['src/misc/view.ts', '', 'belongs to no layer'],
  ['src/core/clock.ts', 'const now = Date.now', 'Date.now'],
  ['src/core/clock.ts', 'const now = new Date()', 'uses Date'],
  ['src/core/clock.ts', 'window.setTimeout(next, 10)', 'uses setTimeout'],
  ['src/core/clock.ts', 'globalThis.Math.random()', 'Math.random'],
])('%s must not contain: %s', (file, source, reason) => {
  const faults = findLayerFaults(file, `\n${source}`);
  expect(faults).toHaveLength(1);
  expect(faults[0]).toContain(reason);
  expect(faults[0]).toMatch(/^src\/\S+:[12]: /);
});
