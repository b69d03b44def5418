/*
 * Puts three windows under random requests to show, hide and destroy them, while their loads are
 * slow and sometimes fail, and counts what comes back. The windows' own hooks add requests through
 * `meddle`, which the test replaces. Requests, pauses and loads draw from one seeded generator.
 * After the last random request the windows are hidden, and then callbacks, masks and layers are
 * checked. A separate test checks that sounds are requested without waiting for the prefab.
 */
import { afterEach, expect, it } from 'vitest';
import { AssetsManager } from '../core/assets/assets-manager';
import { AudioManager } from '../core/audio-manager';
import { ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { RandomGenerator } from '../core/random-generator';
import { TipsManager } from '../core/tips-manager';
import { Prefab, registered, timers } from '../engine';
import type { NodeData } from '../engine/assets/format';
import { BaseView } from './base-view';
import { BaseViewController } from './base-view-controller';
import { MainUI } from './main-ui';
import { ViewHarness } from './view-harness';
import { ViewAction } from './view-watchers';

class AnyWindow extends BaseView<number> {
  override viewPrefabDirectory(): string {
    return 'views';
  }
  protected override onOpen(): void {
    (this.viewController as AnyWindowController).meddle();
  }
  protected override onClose(): void {
    (this.viewController as AnyWindowController).meddle();
  }
}
class AnyWindowController extends BaseViewController<AnyWindow> {
  /** Called by the view's hooks, so that they request further changes in the middle of a step. */
  meddle = () => {};
  /** How often the view was asked to hide. */
  farewells = 0;
  /** Whether the view has opened, and nobody has asked it to hide since. */
  isInUse = false;
}

/** Options of the views by prefab: a popup, a full-screen page, and a view that is both. */
const options: Readonly<Record<string, object>> = {
  kept_popup_view: { destroyWhenClose: true, destroyDelay: 0.4 },
  full_page_view: { showSnapshot: true, showMask: false, destroyWhenClose: true, destroyDelay: 0 },
  full_popup_view: { showSnapshot: true },
};

const windowClasses = ['KeptPopup', 'FullPage', 'FullPopup'].map((name) => {
  registered(`${name}View`)(class extends AnyWindow {});
  const controller = class extends AnyWindowController {};
  registered(`${name}ViewController`)(controller);
  return controller;
});

let harness: ViewHarness;
afterEach(() => harness.destroy());

/** Each load takes up to half a second, and one in eight fails. */
const loadSlowly = (random: RandomGenerator) => async (path: string) => {
  await timers.sleep(random.random() / 2);
  if (random.random() < 1 / 8) throw new Error('offline');
  // The last part of the path picks the options: a path ending in `/kept_popup_view` gives a popup
  // that is destroyed 0.4 seconds after it has closed.
  const name = path.split('/').at(-1) as string;
  const components = [['ViewOptions', options[name]]] as NodeData['components'];
  return new Prefab({ name, components, children: [] } as unknown as NodeData, path);
};

it.each([1, 2, 3, 4, 5, 6])(
  'a view makes every callback once and leaves nothing behind, whatever is requested (seed %d)',
  async (seed) => {
    const random = new RandomGenerator(seed);
    const pick = <T>(list: readonly T[]): T => list[Math.floor(random.random() * list.length)] as T;
    Logger.divert(() => {});
    harness = await ViewHarness.create(loadSlowly(random));
    TipsManager.instance.show = () => {};
    const released: string[] = [];
    Object.assign(AssetsManager.instance, {
      releaseAsset: (path: string) => released.push(path),
      isRemoteAsset: () => false,
    });
    const windows = windowClasses.map((type) => harness.entry.getOrCreate(type));
    const news: string[] = [];
    const shown = new Set<string>();
    harness.views.interpolate({
      canDealWithViewController: () => true,
      executeWithViewAction({ viewName }, action) {
        // `delete` returns false if the name isn't in the set, so a hide without a show before it
        // is reported.
        if (action === ViewAction.Show) shown.add(viewName);
        else if (!shown.delete(viewName)) news.push(`${viewName} went away twice`);
      },
    });

    const calls: number[] = [];
    let unresolved = 0;
    const ask = (window: AnyWindowController) => {
      // `push` returns the new length, so the first request gets index 0. Its entry counts how
      // often its callback has run, and has to end at 1.
      const call = calls.push(0) - 1;
      const way = random.random();
      if (way < 0.5) {
        // A show may succeed after a later request has already asked the window to hide. If
        // `farewells` was 2 here and is 3 in the callback, the window doesn't count as in use.
        const { farewells } = window;
        window.showView(call, (_, ok) => {
          calls[call]!++;
          window.isInUse ||= ok && farewells === window.farewells;
        });
        unresolved++;
        void window.untilClosed().then(() => unresolved--);
        return;
      }
      window.farewells++;
      window.isInUse = false;
      if (way < 0.9) window.hideView(() => void calls[call]!++);
      else {
        // `destroyView` gets no callback here, so the request is counted as answered at once.
        calls[call]!++;
        window.destroyView();
      }
    };
    for (const window of windows) {
      window.meddle = () => {
        // One hook call in ten makes a request, possibly for the very window that is opening or
        // closing.
        if (random.random() < 0.1) ask(pick(windows));
      };
    }

    for (let order = 0; order < 300; order++) {
      ask(pick(windows));
      // A pause of 0 lets requests pile up at the same game time, while 0.5 is longer than the
      // popup's `destroyDelay` of 0.4, so a closed popup can also be destroyed between two
      // requests.
      await harness.settle(pick([0, 0, 0.02, 0.1, 0.5]));
      for (const { isInUse, view, viewName } of windows) {
        if (isInUse && !view?.node.active) news.push(`${viewName} went away in use, at ${order}`);
      }
    }
    expect(news).toEqual([]);
    for (const window of windows) {
      // Otherwise a hook that runs during this last hiding could open a window again.
      window.meddle = () => {};
      window.hideView();
    }
    await harness.settle(1);

    // `settle` moves the clock last. Promises that resolve during the second above may reach their
    // callbacks only in this further wait.
    await harness.settle(0);
    expect(calls.filter((count) => count !== 1)).toEqual([]);
    expect(unresolved, 'calls of untilClosed that never resolved').toBe(0);
    expect([...shown]).toEqual([]);
    expect(harness.views.showingMaskCount).toBe(0);
    MainUI.forEach((container, layer) => {
      // The layer's name is part of the comparison so that a failure tells which layer is inactive
      // or still has a mask.
      const left = [ViewLayer[layer], container.active, container.find('mask')];
      expect(left).toEqual([ViewLayer[layer], true, null]);
    });
  },
);

it('the sounds of a window load together with its prefab', async () => {
  // This prefab never arrives, so sounds that waited for it would never be requested.
  harness = await ViewHarness.create(() => new Promise(() => {}));
  AudioManager.instance.setupAudioSource();
  const asked: string[] = [];
  Object.assign(AssetsManager.instance, {
    loadAudioAsync: async (path: string) => {
      asked.push(path);
      throw new Error('offline');
    },
  });
  const [type] = windowClasses as [(typeof windowClasses)[number]];
  const sounds = ['clouds', 'steps'];
  Object.assign(harness.entry.getOrCreate(type), { sounds }).preloadView();
  await harness.settle();
  expect(asked).toEqual(sounds);
});
