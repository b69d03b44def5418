/*
 * Measures the card album in a running game: how long it takes to open, what a frame of scrolling
 * costs, and how much memory its covers hold. The steps share one page and must keep their order,
 * as the game closes before the figures are reported.
 */
import '../../src/engine/host/node/environment';
import { CardViewController } from '../../src/cards/album/card-view-controller';
import { CARD_ART } from '../../src/cards/face/card-resource-loader';
import { CardGroupSelectType } from '../../src/cards/model/card-define';
import { bundles, ScrollView, Widget } from '../../src/engine';
import { GameRun } from '../../tests/game/start-game';
import { timeOfFrame, timeToBuild } from './game-figures';
import { type Measurements, ms } from './measure';

const FRAMES = 600;
/** 360 × 396 pixels. */
const COVER_MB = 0.57;

const run = await GameRun.start();
const page = run.controller(CardViewController);

const opening = await timeToBuild(run, page);

page.view?.select(CardGroupSelectType.MAIN);
const scroll = run.find('group_table_view')?.component(ScrollView) as ScrollView;
// So low that rows come and go, whatever the screen.
scroll.node.component(Widget).enabled = false;
// The widget is switched off first, as it could otherwise set the height again.
scroll.node.height = 300;
/**
 * Moves 16 units a frame and starts over at the end. The minimum of 1 avoids a remainder by zero,
 * which would be NaN.
 */
const scrolling = await timeOfFrame(FRAMES, 5, (frame) =>
  scroll.scrollTo({ y: (frame * 16) % Math.max(scroll.maxOffset.y, 1) }),
);

scroll.scrollTo({ y: 0 });
const art = () => bundles.of(`${CARD_ART}/`);
const covers = () =>
  (art()?.paths('frame') ?? []).filter((path) => art()?.loaded(path, 'frame')).length;
await run.until(() => covers() >= 3);
/**
 * Six covers make 3.42 MB, just within the goal; seven would exceed it.
 */
const held = covers();
await run.close();

export const measurements: Measurements = {
  'album opens': () => ms(opening, 200),
  'album scrolls, a frame': () => ms(scrolling, 1),
  'album, covers in memory with one row in sight': () => ({
    value: held * COVER_MB,
    unit: 'MB',
    goal: 3.5,
  }),
};
