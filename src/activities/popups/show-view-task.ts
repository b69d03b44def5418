import { Entry } from '../../core/entry';
import { timers } from '../../engine';
import type { AnyViewController } from '../../ui';
import { ViewAction, type ViewWatcher } from '../../ui/view-watchers';

export type Urgency =
  /** A gift, a result, or what has been paid for: as soon as the player rests for a breath. */
  | 'owed'
  /** At a pause in the play, and not soon after another pop-up. */
  | 'news'
  /** As news, when there is none. */
  | 'offer';

/** A request for the player's attention. */
export interface PopupTask {
  readonly urgency: Urgency;
  /** For so many seconds it counts as seen, or for the rest of the day, whatever the player has answered. */
  readonly every?: number | 'day';
  /**
   * Seconds from one showing to the next, also if the player has opened the window alone. What is asked
   * for sooner waits.
   */
  readonly distance?: number;
  /** It also comes for beginners, and while a tab's guide is due. */
  readonly skipsGuideGates?: boolean;
  /** It waits for as long as this holds. */
  predicate(): boolean;
  /** Whether it belongs where the player is. Elsewhere it waits. */
  fits?(): boolean;
  /** Its window. Once the player has seen that otherwise, the request is dropped. */
  readonly window?: AnyViewController;
  /** Fetches what it shows, while the player plays on. Returns false when that did not come. */
  preload?(): Promise<boolean>;
  /** Calls `onSeen` when the player sees it, and settles when the player is done with it. */
  execute(onSeen: () => void): Promise<unknown>;
}

export interface PopupOptions<C>
  extends Pick<PopupTask, 'every' | 'distance' | 'skipsGuideGates' | 'fits'> {
  readonly urgency: Urgency | ((controller: C) => Urgency);
  isDue(controller: C): boolean;
  /** Fetches what the window shows besides its own files. Returns false when that did not come. */
  preload?(controller: C): Promise<boolean>;
  /**
   * In place of a plain `showView()`. Work that takes several windows, or asks the server first,
   * returns a promise: the next pop-up waits for that too.
   */
  open?(controller: C): unknown;
  /** The player sees the window: the moment to count it as shown. */
  onShown?(controller: C): void;
}

/** Seconds for which the others wait for a window that neither comes nor fails. */
const LOAD_LIMIT = 20;

/** For `preload`. */
export async function preloadWindows(...windows: readonly AnyViewController[]): Promise<boolean> {
  const loads = windows.map((window) => window.viewManager.preloadViewController(window));
  const loading = Promise.all(loads).catch(() => null);
  return (await timers.withTimeout(LOAD_LIMIT, loading)) !== null;
}

/** Opens a window, and waits until it is gone. */
export class ShowViewTask<C extends AnyViewController> implements PopupTask {
  constructor(
    private readonly type: abstract new () => C,
    private readonly options: PopupOptions<C>,
  ) {}

  get every(): PopupTask['every'] {
    return this.options.every;
  }
  get distance(): number | undefined {
    return this.options.distance;
  }
  get skipsGuideGates(): boolean | undefined {
    return this.options.skipsGuideGates;
  }
  get window(): C {
    return Entry.require(this.type);
  }

  get urgency(): Urgency {
    const { urgency } = this.options;
    return typeof urgency === 'function' ? urgency(this.window) : urgency;
  }

  fits(): boolean {
    return this.options.fits?.() ?? true;
  }

  predicate(): boolean {
    return this.options.isDue(this.window);
  }

  async preload(): Promise<boolean> {
    const { window, options } = this;
    return (await preloadWindows(window)) && ((await options.preload?.(window)) ?? true);
  }

  async execute(onSeen: () => void): Promise<void> {
    const controller = this.window;
    const { viewManager } = controller;
    const { open = showWithoutOptions, onShown } = this.options;
    const watcher: ViewWatcher = (_, action, stop) => {
      if (action !== ViewAction.Show) return;
      stop();
      onSeen();
      onShown?.(controller);
    };
    viewManager.observeOnViewAction(controller, watcher);
    try {
      await open(controller);
      await controller.untilClosed();
    } finally {
      viewManager.observeOffViewAction(controller, watcher);
    }
  }
}

const showWithoutOptions = (controller: AnyViewController): void => controller.showView(undefined);
