import '../../src/engine/host/node/environment';
import { CardViewController } from '../../src/cards/album/card-view-controller';
import { CARD_ART } from '../../src/cards/face/card-resource-loader';
import { CardGroupSelectType } from '../../src/cards/model/card-define';
import { bundles, clock, ScrollView, Widget } from '../../src/engine';
import { GameRun } from '../../tests/game/start-game';
import { type Measurements, timeOf } from './measure';

const FRAMES = 600;
/** 360 × 396 pixels. */
const COVER_MB = 0.57;

const run = await GameRun.start();
const page = run.controller(CardViewController);

/** With its bundle loaded. */
const opening = await timeOf(async () => {
  page.destroyView();
  page.showView(undefined);
  await run.until(() => page.view?.isActive());
}, 8);

page.view?.select(CardGroupSelectType.MAIN);
const scroll = run.find('group_table_view')?.component(ScrollView) as ScrollView;
// So low that rows come and go, whatever the screen.
scroll.node.component(Widget).enabled = false;
scroll.node.height = 300;
const scrolling = await timeOf(async () => {
  for (let frame = 0; frame < FRAMES; frame++) {
    scroll.scrollTo({ y: (frame * 16) % Math.max(scroll.maxOffset.y, 1) });
    clock.step(1 / 60);
  }
}, 5);

scroll.scrollTo({ y: 0 });
const art = () => bundles.of(`${CARD_ART}/`);
const covers = () =>
  (art()?.paths('frame') ?? []).filter((path) => art()?.loaded(path, 'frame')).length;
await run.until(() => covers() >= 3);
const held = covers();
await run.close();

export const measurements: Measurements = {
  'album opens': () => ({ value: opening, unit: 'ms', goal: 200 }),
  'album scrolls, a frame': () => ({ value: scrolling / FRAMES, unit: 'ms', goal: 1 }),
  'album, covers in memory with one row in sight': () => ({
    value: held * COVER_MB,
    unit: 'MB',
    goal: 3.5,
  }),
};
