import '../../src/engine/host/node/environment';
import { runActivities } from '../../src/activities/run-activities';
import { clock, Node, ScrollView, setHost, stage } from '../../src/engine/index';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { loadAsset, PictureHost } from '../picture/content';
import { startGame } from '../picture/open-game';
import { type Measurements, timeOf } from './measure';

const FRAMES = 120;

const host = new PictureHost({ width: 750, height: 1624 });
setHost(host);
await stage.open();
await host.openContent();
stage.root.addChild(new Node('root').setSize(750, 1624));
await startGame({ load: loadAsset });
// A canvas without a graphics chip says nothing about phones.
stage.close();

const pass = passOf('rose');
runActivities(pass.settings.activityType);
pass.addExpAndUplevel(pass.levels.targetOf(15));
const window = passWindowOf('rose');

/** Builds the window anew, up to its first frame. */
async function open(): Promise<number> {
  window.destroyView();
  const start = performance.now();
  window.showView();
  while (!window.view?.isActive()) await new Promise((resolve) => setImmediate(resolve));
  clock.step(1 / 60);
  return performance.now() - start;
}

export const measurements: Measurements = {
  'a pass window opens, once its bundle is there': async () => {
    await open();
    const times = [await open(), await open(), await open()];
    return { value: times.sort((a, b) => a - b)[1] ?? 0, unit: 'ms', goal: 150 };
  },
  'scrolling a pass, script of a frame': async () => {
    await open();
    const scroll = window.view?.getComponentWithName('scroll_view', ScrollView);
    if (!scroll) throw new Error('The pass window has no list.');
    // Whole sweeps, so that the frames which fill a row count too.
    const sweep = await timeOf(() => {
      for (let frame = 0; frame < FRAMES; frame++) {
        scroll.scrollTo({ y: (scroll.maxOffset.y * frame) / FRAMES });
        clock.step(1 / 60);
      }
    }, 8);
    return { value: sweep / FRAMES, unit: 'ms', goal: 1 };
  },
};
