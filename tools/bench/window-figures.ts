import '../../src/engine/host/node/environment';
import { Logger } from '../../src/core/logger';
import { clock, Node, ScrollView, setHost, stage } from '../../src/engine/index';
import type { AnyViewController } from '../../src/ui';
import { loadAsset, PictureHost } from '../picture/content';
import { startGame } from '../picture/open-game';
import { timeOf } from './measure';

const FRAMES = 120;

/** All features, and nothing drawn: a canvas without a graphics chip says nothing about phones. */
export async function startUndrawn(): Promise<void> {
  Logger.divert(() => {});
  const host = new PictureHost({ width: 750, height: 1624 });
  setHost(host);
  await stage.open();
  await host.openContent();
  stage.root.addChild(new Node('root').setSize(750, 1624));
  await startGame({ load: loadAsset });
  stage.close();
}

/** Milliseconds to build the window anew, up to its first frame, once its bundle is there. */
export async function timeToOpen(window: AnyViewController): Promise<number> {
  await reopen(window);
  return timeOf(() => reopen(window), 3);
}

/** Milliseconds a frame, over whole sweeps, so that the frames which fill a row count too. */
export async function timeToScroll(window: AnyViewController, list: string): Promise<number> {
  await reopen(window);
  const scroll = window.view?.getComponentWithName(list, ScrollView);
  if (!scroll) throw new Error(`${window.viewName} has no list "${list}".`);
  const sweep = await timeOf(() => {
    for (let frame = 0; frame < FRAMES; frame++) {
      scroll.scrollTo({ y: (scroll.maxOffset.y * frame) / FRAMES });
      clock.step(1 / 60);
    }
  }, 8);
  return sweep / FRAMES;
}

async function reopen(window: AnyViewController): Promise<void> {
  window.destroyView();
  window.showView(undefined);
  while (!window.view?.isActive()) await new Promise((resolve) => setImmediate(resolve));
  clock.step(1 / 60);
}
