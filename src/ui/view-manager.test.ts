import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { FrameworkEvent, ViewAnimation, ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { TipsManager } from '../core/tips-manager';
import {
  Button,
  clock,
  faults,
  Label,
  Node,
  Prefab,
  registered,
  stage,
  strayTaps,
  Widget,
} from '../engine';
import type { NodeData } from '../engine/assets/format';
import { listenersAt } from '../engine/touch/hit-test';
import { BaseView } from './base-view';
import { BaseViewController } from './base-view-controller';
import { LoadingManager } from './loading-manager';
import { MainUI } from './main-ui';
import { viewPorts } from './ports';
import { viewAnimatorFor } from './view-animator';
import { ViewHarness } from './view-harness';
import { ViewAction } from './view-watchers';

let told: string[];
const tell = (line: string) => void told.push(line);
const takeTold = (): string[] => told.splice(0);

/** Decides what the assets manager loads in these tests. */
const assets = {
  options: {} as Record<string, unknown>,
  children: [] as NodeData[],
  fails: false,
  gate: Promise.resolve(),
};

/** Keeps prefabs from loading until the returned function is called. */
function holdPrefabs(): () => void {
  let release = () => {};
  assets.gate = new Promise((resolve) => {
    release = resolve;
  });
  return release;
}

async function loadPrefab(path: string): Promise<Prefab> {
  tell(`load ${path}`);
  await assets.gate;
  if (assets.fails) throw new Error('no such prefab');
  const name = path.split('/').at(-1) as string;
  const components = [['ViewOptions', assets.options]] as NodeData['components'];
  return new Prefab({ name, components, children: assets.children } as NodeData, path);
}

abstract class Recorded extends BaseView<string> {
  readonly parts = this.needs({ title: Label });

  override viewPrefabDirectory(): string {
    return 'views/';
  }
  protected override onInit(): void {
    this.tell('init');
  }
  protected override onOpen(param: string): void {
    this.parts.title.string = param;
    this.tell('open', ` ${param}`);
  }
  protected override onOpenAnimationComplete(): void {
    this.tell('complete');
  }
  protected override onClose(): void {
    this.tell('close');
  }
  protected override onDestroy(): void {
    this.tell('destroy');
  }
  private tell(hook: string, more = ''): void {
    tell(`${hook}${more}`);
    (this.viewController as FirstViewController).doing[hook]?.();
  }
}
@registered('FirstView')
class FirstView extends Recorded {}
@registered('SecondView')
class SecondView extends Recorded {}

@registered('FirstViewController')
class FirstViewController extends BaseViewController<FirstView> {
  /** Extra functions that the view's hooks call, by the names of the hooks. */
  doing: Record<string, () => void> = {};

  override viewWillAppear(): void {
    tell('will appear');
  }
  override viewDidAppear(): void {
    tell('did appear');
  }
  override viewWillDisappear(): void {
    tell('will disappear');
  }
  override viewDidDisappear(): void {
    tell('did disappear');
  }
}
@registered('SecondViewController')
class SecondViewController extends FirstViewController {}

let harness: ViewHarness;
let first: FirstViewController;
let second: SecondViewController;

const settle = (seconds?: number): Promise<void> => harness.settle(seconds);
const wait = (seconds: number): void => harness.screen.wait(seconds);
const show = (param = 'a') =>
  first.showView(param, (_, ok) => tell(`${ok ? 'shown' : 'not shown'} ${param}`));
const hide = () => first.hideView((hidden) => tell(hidden ? 'hidden' : 'not hidden'));

beforeEach(async () => {
  Logger.divert((line, parts) => {
    if (line === 'error') tell(parts.join(' '));
  });
  Object.assign(assets, {
    options: {},
    children: [{ name: 'title', components: [['Label']] }],
    fails: false,
    gate: Promise.resolve(),
  });
  harness = await ViewHarness.create(loadPrefab);
  Object.assign(AssetsManager.instance, {
    releaseAsset: (path: string) => tell(`release ${path}`),
    isRemoteAsset: () => true,
    isAssetBundleLoaded: () => false,
  });
  TipsManager.instance.show = (text) => tell(`tip ${text}`);
  first = harness.entry.getOrCreate(FirstViewController);
  second = harness.entry.getOrCreate(SecondViewController);
  told = [];
});

afterEach(() => {
  harness.destroy();
  vi.restoreAllMocks();
});

const COMING = ['load views/first_view', 'init', 'open a', 'will appear'];
const THERE = ['complete', 'did appear', 'shown a'];
/**
 * The steps of `THERE` for a view that is closed while it is still opening. `complete` is left out,
 * because that hook is only for views that stay open.
 */
const CUT_SHORT = THERE.slice(1);
const GOING = ['will disappear', 'close', 'did disappear'];
const GONE = ['destroy', 'release views/first_view'];

it('`untilClosed` resolves after the closing motion, and at once if the view is not open', async () => {
  const watch = () => void first.untilClosed().then(() => tell('closed'));
  show();
  watch();
  await settle();
  await settle();
  expect(told).not.toContain('closed');
  hide();
  await settle(0);
  expect(told).not.toContain('closed');
  await settle();
  await settle(0);
  expect(told.slice(-2)).toEqual(['hidden', 'closed']);
  watch();
  await settle(0);
  expect(told.slice(-2)).toEqual(['closed', 'closed']);
});

describe('a view', () => {
  it.each<[string, () => void | Promise<void>, string[]]>([
    ['opens', () => show(), [...COMING, ...THERE]],
    [
      'opens again while it is open, with the new parameter',
      async () => {
        show();
        await settle();
        takeTold();
        show('b');
      },
      ['shown b', 'open b'],
    ],
    [
      'closes, and keeps its node',
      async () => {
        show();
        await settle();
        hide();
        await settle();
        takeTold();
        show();
      },
      ['open a', 'will appear', ...THERE],
    ],
    [
      'is requested twice while it loads',
      () => {
        show();
        show('b');
      },
      [...COMING, ...THERE, 'shown b'],
    ],
    [
      'is hidden while it loads',
      () => {
        show();
        hide();
      },
      ['load views/first_view', 'not shown a', 'not hidden'],
    ],
    [
      'is destroyed while it loads, and requested again',
      () => {
        show();
        first.destroyView();
        show('b');
      },
      [
        'load views/first_view',
        'not shown a',
        'load views/first_view',
        'release views/first_view',
        'init',
        'open b',
        'will appear',
        'complete',
        'did appear',
        'shown b',
      ],
    ],
    [
      'has no prefab',
      () => {
        assets.fails = true;
        show();
      },
      [
        'load views/first_view',
        'Show View: FirstView, Error: no such prefab',
        'tip UI_wlyc',
        'not shown a',
      ],
    ],
    [
      'is hidden while it opens, and shown while it closes',
      async () => {
        show();
        await settle(0.05);
        hide();
        wait(0.05);
        show();
      },
      [...COMING, ...CUT_SHORT, ...GOING, 'hidden', 'open a', 'will appear', ...THERE],
    ],
    [
      'is hidden twice, and once more when it has closed',
      async () => {
        show();
        await settle();
        takeTold();
        hide();
        hide();
        await settle();
        hide();
      },
      [...GOING, 'hidden', 'hidden', 'not hidden'],
    ],
    [
      'hides itself while it opens',
      () => {
        first.doing.open = hide;
        show();
      },
      [...COMING, ...CUT_SHORT, ...GOING, 'hidden'],
    ],
    [
      'opens again from its own onClose, and is created again as its options require',
      async () => {
        assets.options = { destroyWhenClose: true };
        show();
        await settle();
        takeTold();
        first.doing.close = () => {
          first.doing = {};
          show();
        };
        hide();
      },
      [...GOING, 'hidden', ...GONE.slice(0, 1), ...COMING.slice(0, 1), ...GONE.slice(1)]
        .concat(COMING.slice(1))
        .concat(THERE),
    ],
    [
      'is destroyed while it opens',
      async () => {
        show();
        await settle(0.05);
        first.destroyView();
      },
      [...COMING, ...CUT_SHORT, ...GONE],
    ],
  ])('%s', async (_, act, expected) => {
    await act();
    await settle();
    await settle();
    expect(told).toEqual(expected);
  });

  it('takes no touches while it closes', async () => {
    const hear = vi.fn();
    show();
    await settle();
    const node = first.view?.node as Node;
    Object.assign(node, { width: 100, height: 100 }).on('touch-end', hear);
    hide();
    harness.finger.tap(node);
    expect(hear).not.toHaveBeenCalled();
    show();
    await settle();
    harness.finger.tap(node);
    expect(hear).toHaveBeenCalledOnce();
  });

  it('takes a touch away from the page below it when it opens', async () => {
    const page = new Node('page').setSize(750, 1600).setPosition(375, 800);
    page.on('touch-cancel', () => tell('lost')).on('touch-end', () => tell('dropped'));
    stage.root.addChild(page, 0);
    harness.finger.press({ x: 300, y: 300 }).moveBy(50, 0);
    show();
    await settle();
    harness.finger.release();
    expect(told.filter((line) => line === 'lost' || line === 'dropped')).toEqual(['lost']);
  });

  it('calls all its listeners of an event, until it is destroyed', async () => {
    show();
    await settle();
    takeTold();
    for (const ear of ['left', 'right']) {
      first.view?.addEventListener(FrameworkEvent.OpenView, () => tell(ear));
    }
    EventManager.dispatch(FrameworkEvent.OpenView, 'AnyView');
    first.destroyView();
    EventManager.dispatch(FrameworkEvent.OpenView, 'AnyView');
    expect(told).toEqual(['left', 'right', 'destroy']);
  });

  it("can't open if its prefab lacks needed parts, and the error lists all of them", async () => {
    assets.children = [{ name: 'titel' }];
    first.showView('a', (_, ok) => tell(String(ok)));
    await settle();
    expect(told).toEqual([
      'load views/first_view',
      'Show View: FirstView, Error: Prefab "views/first_view" lacks what its view needs: ' +
        'there is no node "title". Its nodes: titel.',
      'tip UI_wlyc',
      'false',
      'release views/first_view',
    ]);
    expect(first.isViewVisible).toBe(false);
  });

  it.each([
    ['phone', 'width'],
    ['tablet', 'height'],
  ] as const)('ends up in its place, even if the %s is turned while it opens', (_, fit) => {
    stage.fit = fit;
    const sheet = new Node('sheet').setSize(100, 100);
    stage.root.addChild(sheet);
    Object.assign(sheet.addComponent(Widget), { top: 0, right: 0 });
    const animator = viewAnimatorFor(ViewAnimation.DownUpSlide);
    animator?.init(sheet);
    animator?.show(() => {});
    wait(0.1);
    harness.screen.host.resize(1624, 750);
    wait(1);
    expect([sheet.x + 50, sheet.y + 50]).toEqual([stage.size.width, stage.size.height]);
    stage.fit = 'width';
  });

  it('is visible while it opens, even if the first frame takes long', () => {
    const sheet = new Node('sheet');
    stage.root.addChild(sheet);
    const animator = viewAnimatorFor(ViewAnimation.Scale);
    animator?.init(sheet);
    animator?.show(() => {});
    clock.runFrame(0.1);
    expect(sheet.scaleX).toBeLessThan(0.95);
    // On this phone, all frames take long.
    for (let frame = 2; frame <= 4; frame++) clock.runFrame(0.1);
    expect(sheet.scaleX).toBe(1);
  });

  it('opens even if a hook fails and its animation never ends', async () => {
    const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
    first.doing.open = () => {
      throw new Error('oops');
    };
    show();
    await settle();
    takeTold();
    hide();
    await settle();
    first.view?.vm_setViewAnimator({ init() {}, show() {}, hide() {}, finish() {} });
    takeTold();
    show();
    await settle(4);
    expect(told).toEqual(['open a', 'will appear', ...THERE]);
    expect(report).toHaveBeenCalledTimes(2);
  });
});

describe('ViewManager', () => {
  it('notifies watchers of showing and hiding in order, and ignores early clicks on the mask', async () => {
    assets.options = { hideWhenClickMask: true };
    const watcher = vi.fn((_controller, action: ViewAction, stop: () => void) => {
      tell(`watcher ${ViewAction[action]}`);
      if (action === ViewAction.Show) stop();
    });
    harness.views.observeOnViewAction('FirstView', watcher);
    harness.views.interpolate({
      canDealWithViewController: (controller) => controller === first,
      executeWithViewAction: (_controller, action) => tell(`all ${ViewAction[action]}`),
    });
    const events = Entry.require(EventManager);
    for (const name of Object.values(FrameworkEvent)) {
      events?.addListener(name, (view: string) => tell(`${name} ${view}`), null);
    }
    const mask = () => MainUI.uiContainerForLayer(ViewLayer.Popup)?.find('mask');
    const click = () => harness.finger.tap({ x: 5, y: 5 });
    show();
    await settle(0.1);
    click();
    // This is the second half of a double tap on the button that has opened the window.
    wait(0.2);
    click();
    expect(harness.views.showingMaskCount).toBe(1);
    await settle();
    expect(told.slice(-4)).toEqual([
      'shown a',
      'framework.open_view FirstView',
      'watcher Show',
      'all Show',
    ]);
    takeTold();
    click();
    expect(harness.views.showingMaskCount).toBe(0);
    wait(0.5);
    expect(told).toEqual([...GOING, 'framework.hide_view FirstView', 'all Hide']);
    expect(mask()).toBeNull();
  });

  it('keeps the screen dark until the next window opens, but not forever', async () => {
    const dimmed = () =>
      (MainUI.uiContainerForLayer(ViewLayer.Popup)?.children ?? [])
        .filter(({ name }) => name === 'mask')
        .map(({ opacity }) => opacity);
    assets.options = { maskOpacity: 200, shadeStays: true };
    show();
    await settle();
    hide();
    const loading = LoadingManager.instance.showLoading();
    await settle(2.5);
    expect([dimmed(), listenersAt(stage.root, { x: 5, y: 5 })[1]?.name]).toEqual([[200], 'mask']);
    LoadingManager.instance.hideLoading(loading);
    second.showView('b');
    await settle();
    expect(dimmed()).toEqual([200]);
    second.hideView();
    // The next mask appears while the previous one is still fading. The screen mustn't darken from
    // one frame to the next.
    first.showView('a');
    wait(0.02);
    expect(dimmed().at(-1)).toBeLessThan(60);
    await settle();
    expect(dimmed()).toEqual([200]);
    // The mask fades in three cases: nothing follows, the player turns to something else, or the
    // server refuses what should follow.
    for (const [end, seconds] of [
      [() => {}, 0.8],
      [() => harness.views.cancelTouchesAndPendingUi(), 0.3],
      [() => harness.views.fadeUnneededMaskAfter(0.1), 0.4],
    ] as const) {
      hide();
      await settle(0.1);
      expect(dimmed()).toEqual([200]);
      end();
      await settle(seconds);
      expect(dimmed()).toEqual([]);
      show();
      await settle();
    }
  });

  it('shows covered views again, in whatever order the full-screen views close', async () => {
    const room = MainUI.uiContainerForLayer(ViewLayer.Root);
    assets.options = { showMask: false };
    show();
    await settle();
    const page = first.view?.node;
    assets.options = { showSnapshot: true, showMask: false };
    second.showView('b');
    await settle();
    @registered('ThirdView')
    class ThirdView extends SecondView {}
    @registered('ThirdViewController')
    class ThirdViewController extends FirstViewController {
      declare view: ThirdView | null;
    }
    const third = harness.entry.getOrCreate(ThirdViewController);
    third.showView('c');
    await settle();
    const seen = () =>
      [room, page, second.view?.node, third.view?.node].map((node) => node?.activeInHierarchy);
    expect(seen()).toEqual([false, false, false, true]);
    second.hideView();
    await settle();
    expect(seen()).toEqual([false, false, false, true]);
    third.hideView();
    expect(seen()).toEqual([true, true, false, true]);
    await settle();
    expect(seen()).toEqual([true, true, false, false]);
  });

  it('hides the title and the close button of a window while its rules are open above it', async () => {
    assets.children.push({ name: 'ribbon' }, { name: 'close_btn' });
    show();
    await settle();
    assets.options = { baresWindowBelow: true };
    second.showView('b');
    await settle();
    const isSeen = ({ view }: FirstViewController) =>
      ['ribbon', 'close_btn'].map((name) => view?.node.find(name)?.active);
    expect([first, second].map(isSeen)).toEqual([
      [false, false],
      [true, true],
    ]);
    second.hideView();
    await settle();
    expect(isSeen(first)).toEqual([true, true]);
  });

  it('shows the loading indicator after one second, and tells the player after ten that the view is late', async () => {
    const report = vi.spyOn(viewPorts, 'report');
    const arrive = holdPrefabs();
    const waiting = () => MainUI.instance?.containerNamed('loading')?.children.length;
    show();
    await settle(0);
    wait(0.9);
    expect([waiting(), harness.views.hadViewOpening]).toEqual([0, true]);
    wait(0.2);
    expect(waiting()).toBe(1);
    wait(9);
    expect([waiting(), harness.views.hadViewOpening, told.at(-1)]).toEqual([
      0,
      false,
      'tip UI_wlyc',
    ]);
    arrive();
    await settle();
    expect(told.at(-1)).toBe('shown a');
    expect(report.mock.calls).toEqual(
      ['start', 'timeout', 'complete'].map((step) => [
        `load_remote_asset_${step}`,
        { asset_path: 'views/first_view' },
      ]),
    );
  });

  it('stops waiting for a slow view that nobody wants any more, until it is requested again', () => {
    assets.gate = new Promise(() => {});
    const waiting = () => MainUI.instance?.containerNamed('loading')?.children.length;
    const seen: unknown[] = [];
    for (const [act, seconds] of [
      [show, 0.5],
      [hide, 10],
      [show, 1.1],
      [hide, 0],
    ] as const) {
      act();
      wait(seconds);
      seen.push([waiting(), harness.views.hadViewOpening]);
    }
    expect(seen).toEqual([
      [0, true],
      [0, false],
      [1, true],
      [0, false],
    ]);
    expect(told).not.toContain('tip UI_wlyc');
  });

  it('drops a slow window if the player has tapped for another one since', async () => {
    const arrive = holdPrefabs();
    strayTaps.showAsAnswer(() => show());
    wait(0.5);
    assets.gate = Promise.resolve();
    strayTaps.showAsAnswer(() => second.showView('b'));
    await settle();
    arrive();
    await settle(1);
    expect([first.view?.isActive(), second.view?.isActive()]).toEqual([false, true]);
    expect(told).toContain('not shown a');
  });

  it('treats a window as unseen if the player had to wait for it, even if that took only two frames', async () => {
    const arrive = holdPrefabs();
    const now = vi.spyOn(clock, 'steadyTime').mockReturnValue(0);
    clock.runFrameAt(0);
    strayTaps.showAsAnswer(() => show());
    now.mockReturnValue(1200);
    clock.runFrameAt(1200);
    arrive();
    await settle(0.1);
    expect(first.view && strayTaps.isTooNewToTap(first.view.node, true)).toBe(true);
  });

  it('opens the slow window that was tapped last, even if the player has come back to it', async () => {
    const arrive = holdPrefabs();
    for (const window of [first, second, first]) {
      strayTaps.showAsAnswer(() => window.showView('a'));
      wait(0.5);
    }
    arrive();
    await settle(1);
    expect([first.view?.isActive(), second.view?.isActive()]).toEqual([true, false]);
  });

  it('closes one window after the other if the player taps quickly next to them', async () => {
    assets.options = { hideWhenClickMask: true };
    show();
    second.showView('b');
    await settle(2);
    const open = [0, 1].map(() => {
      harness.finger.tap({ x: 5, y: 5 });
      wait(0.3);
      return harness.views.showingMaskCount;
    });
    expect(open).toEqual([1, 0]);
  });

  it('ignores quick taps at a point where a window has just opened or closed', async () => {
    assets.options = { hideWhenClickMask: true, viewAnimation: ViewAnimation.None };
    const clicks: string[] = [];
    const point = { x: 50, y: 50 };
    const addButton = (name: string, parent: Node | null | undefined) => {
      const node = new Node(name).setSize(100, 100);
      parent?.addChild(node);
      node.worldPosition = point;
      const button = node.addComponent(Button);
      button.onTouchEnd = () => {
        clicks.push(name);
        if (name === 'entrance') first.showView('a');
      };
      return button;
    };
    const tapAfter = (seconds: number) => {
      wait(seconds);
      harness.finger.tap(point);
    };
    const entrance = addButton('entrance', MainUI.uiContainerForLayer(ViewLayer.Content));
    const arrive = holdPrefabs();
    tapAfter(0);
    wait(0.6);
    arrive();
    await settle(0);
    addButton('close_btn', first.view?.node);
    tapAfter(0.2);
    expect(clicks).toEqual(['entrance']);
    tapAfter(0.5);
    expect(clicks).toEqual(['entrance', 'close_btn']);

    first.view?.node.child('close_btn').destroy();
    tapAfter(1);
    tapAfter(0.2);
    expect([first.isViewVisible, clicks.length]).toEqual([false, 2]);
    tapAfter(0.5);
    expect(clicks.length).toBe(3);

    // If a tap has just closed a window, the next tap at the same place counts, because players
    // continue or buy again there. Only the second half of a double tap is ignored.
    tapAfter(1);
    tapAfter(0.4);
    expect(clicks.length).toBe(4);
    entrance.deliberate = true;
    tapAfter(1);
    tapAfter(0.55);
    expect(clicks.length).toBe(5);
  });

  it.each([
    [9.9, true],
    [10.1, false],
  ])(
    'showWithTimeout waits ten seconds at most: after %d s, whether the view opens is %s',
    async (delay, comes) => {
      const arrive = holdPrefabs();
      const isOpen = first.showWithTimeout('a');
      wait(delay);
      arrive();
      await settle(1);
      expect([await isOpen, first.view?.isActive()]).toEqual([comes, comes]);
      expect(told.includes('tip UI_wlyc')).toBe(!comes);
    },
  );
});
