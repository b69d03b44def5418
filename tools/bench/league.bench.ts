/*
 * Times the building of the league's ranking tab and the scrolling of its long list. Both happen
 * while the module loads, in a fixed order, because they share one running game. The exported
 * functions only wrap the finished figures, so the game is already closed when they are called.
 */
import '../../src/engine/host/node/environment';
import { ScrollView } from '../../src/engine';
import { TabRankTipViewController } from '../../src/passcard/league/side-windows';
import { TabRankViewController } from '../../src/passcard/league/tab-rank-view-controller';
import { presentObstacles } from '../../src/rooms/screen-obstacles';
import { GameRun } from '../../tests/game/start-game';
import { timeOfFrame, timeToBuild } from './game-figures';
import { type Measurements, ms } from './measure';

const FRAMES = 600;

const run = await GameRun.start();
await run.runEvents('league');
run.controller(TabRankTipViewController).viewDidDisappear();
const page = run.controller(TabRankViewController);

const opening = await timeToBuild(run, page);

await run.until(() => presentObstacles().length === 0);
await run.untilShown('tab_peak');
run.finger.tap('tab_peak');
await run.until(() => run.find('content/rank_item'));
const scroll = run.find('rank_rows')?.component(ScrollView) as ScrollView;
// Scrolls to the end again at each check until the range exceeds 10,000. The measurement moves 16
// per frame, and 600 × 16 = 9,600, so it stays within the list.
await run.until(() => {
  scroll.scrollToBottom();
  return scroll.maxOffset.y > 10_000;
});
const scrolling = await timeOfFrame(FRAMES, 5, (frame) => scroll.scrollTo({ y: frame * 16 }));
await run.close();

export const measurements: Measurements = {
  'rank tab opens': () => ms(opening, 150),
  'rank tab scrolls, a frame': () => ms(scrolling, 1),
};
