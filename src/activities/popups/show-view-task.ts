import { Entry } from '../../core/entry';
import { timers } from '../../engine';
import type { AnyViewController } from '../../ui/base-view-controller';
import { ViewAction, type ViewWatcher } from '../../ui/view-watchers';
import type { FlowName } from './flows';

/** A step of the pop-up flows. They ask and run it only while the screen is free. */
export interface PopupTask {
  /** It also comes for beginners, and while a tab's guide is due. */
  readonly skipsGuideGates?: boolean;
  predicate(flow: FlowName): boolean;
  /** Fetches what it shows, while the player plays on. Returns false when that did not come. */
  preload?(): Promise<boolean>;
  /** Settles when the player is done with it. Returns whether the next window may follow. */
  execute(flow: FlowName): Promise<boolean>;
}

export interface PopupOptions<C> extends Pick<PopupTask, 'skipsGuideGates'> {
  isDue(controller: C, flow: FlowName): boolean;
  /**
   * In place of a plain `showView()`. Work that takes several windows, or asks the server first,
   * returns a promise: the flow waits for that too.
   */
  open?(controller: C, flow: FlowName): unknown;
  /** The player sees the window: the moment to count it as shown. */
  onShown?(controller: C): void;
  /** No other window follows in this run. Asked after the window has closed. */
  readonly endsFlow?: boolean | ((controller: C) => boolean);
}

/** Seconds for which a flow waits for a window that neither comes nor fails. */
const LOAD_LIMIT = 20;
/** Seconds between two looks at the screen; also the pause between two windows. */
const GLANCE = 0.2;

/** Opens a window and waits until it is gone. One that doesn't come lets the flow go on. */
export class ShowViewTask<C extends AnyViewController> implements PopupTask {
  constructor(
    private readonly type: abstract new () => C,
    private readonly options: PopupOptions<C>,
  ) {}

  get skipsGuideGates(): boolean {
    return this.options.skipsGuideGates ?? false;
  }

  predicate(flow: FlowName): boolean {
    return this.options.isDue(Entry.require(this.type), flow);
  }

  preload(): Promise<boolean> {
    const controller = Entry.require(this.type);
    return new Promise((resolve) => {
      const limit = timers.delay(LOAD_LIMIT, () => resolve(false));
      controller.viewManager
        .preloadViewController(controller)
        .then(
          () => resolve(true),
          () => resolve(false),
        )
        .finally(() => timers.cancel(limit));
    });
  }

  async execute(flow: FlowName): Promise<boolean> {
    const controller = Entry.require(this.type);
    const { viewManager } = controller;
    const { open = showPlainly, onShown, endsFlow = false } = this.options;
    let wasShown = false;
    const watcher: ViewWatcher = (_, action) => {
      if (action !== ViewAction.Show || wasShown) return;
      wasShown = true;
      onShown?.(controller);
    };
    viewManager.observeOnViewAction(controller, watcher);
    try {
      await open(controller, flow);
      await until(() => !controller.isViewVisible && !controller.view?.isActive());
    } finally {
      viewManager.observeOffViewAction(controller, watcher);
    }
    return !wasShown || !(typeof endsFlow === 'function' ? endsFlow(controller) : endsFlow);
  }
}

const showPlainly = (controller: AnyViewController): void => controller.showView(undefined);

/** Looks again and again, because a load that fails or a finger that lifts sends no event. */
export async function until(condition: () => boolean): Promise<void> {
  while (!condition()) await timers.sleep(GLANCE);
}
