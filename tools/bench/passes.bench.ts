/*
 * Measures how long the rose pass window takes to open and to scroll. The pass is prepared while
 * the module loads: its activity has to run before experience is added.
 */
import '../../src/engine/host/node/environment';
import { runActivities } from '../../src/activities/run-activities';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { type Measurements, ms } from './measure';
import { startUndrawn, timeToOpen, timeToScroll } from './window-figures';

await startUndrawn();
const pass = passOf('rose');
runActivities(pass.settings.activityType);
// Adds as much experience as the target of level 15, so the window shows a pass in progress rather
// than an untouched one.
pass.addExpAndUplevel(pass.levels.targetOf(15));
const window = passWindowOf('rose');

export const measurements: Measurements = {
  'a pass window opens, once its bundle is there': async () => ms(await timeToOpen(window), 150),
  'scrolling a pass, script of a frame': async () =>
    ms(await timeToScroll(window, 'scroll_view'), 1),
};
