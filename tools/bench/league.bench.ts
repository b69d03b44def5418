import '../../src/engine/host/node/environment';
import { isScreenFree } from '../../src/activities/popups/screen-state';
import { clock, ScrollView } from '../../src/engine';
import { TabRankTipViewController } from '../../src/passcard/league/side-windows';
import { TabRankViewController } from '../../src/passcard/league/tab-rank-view-controller';
import { GameRun } from '../../tests/game/start-game';
import { type Measurements, timeOf } from './measure';

const FRAMES = 600;

const run = await GameRun.start();
await run.runEvents('league');
run.controller(TabRankTipViewController).viewDidDisappear();
const page = run.controller(TabRankViewController);

/** With its bundle loaded. */
const opening = await timeOf(async () => {
  page.destroyView();
  page.showView(undefined);
  await run.until(() => page.view?.isActive());
}, 8);

await run.until(isScreenFree);
await run.untilShown('tab_peak');
run.finger.tap('tab_peak');
await run.until(() => run.find('content/rank_item'));
const scroll = run.find('rank_rows')?.component(ScrollView) as ScrollView;
await run.until(() => {
  scroll.scrollToBottom();
  return scroll.maxOffset.y > 10_000;
});
const scrolling = await timeOf(async () => {
  for (let frame = 0; frame < FRAMES; frame++) {
    scroll.scrollTo({ y: frame * 16 });
    clock.step(1 / 60);
  }
}, 5);
await run.close();

export const measurements: Measurements = {
  'rank tab opens': () => ({ value: opening, unit: 'ms', goal: 150 }),
  'rank tab scrolls, a frame': () => ({ value: scrolling / FRAMES, unit: 'ms', goal: 1 }),
};
