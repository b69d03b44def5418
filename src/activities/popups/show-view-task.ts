import { Entry } from '../../core/entry';
import { timers } from '../../engine';
import type { AnyViewController } from '../../ui';
import { ViewAction, type ViewWatcher } from '../../ui/view-watchers';

export type Urgency =
  /**
   * For a pop-up with a gift, a result or something that the player paid for. It opens as soon as
   * the player rests for a moment.
   */
  | 'owed'
  /**
   * Something new. It waits for a pause in the play, and doesn't open soon after another pop-up.
   */
  | 'news'
  /**
   * Something that costs money, time or a video. It opens like news, but only if no news is
   * waiting.
   */
  | 'offer';

/** A pop-up: what it shows, and when it may open. */
export interface PopupTask {
  readonly urgency: Urgency;
  /**
   * After the pop-up was shown, further requests for it are dropped for this many seconds, or for
   * the rest of the day. What the player chose in it makes no difference.
   */
  readonly every?: number | 'day';
  /**
   * Minimum seconds between two showings of the window, even if the player has opened it without
   * the pop-up. A request that comes too early isn't dropped but waits.
   */
  readonly secondsBetweenShowings?: number;
  /** Whether the pop-up also opens for beginners, and while the guide to a new tab is due. */
  readonly opensForBeginners?: boolean;
  /** Returns whether there is still a reason for the pop-up. If not, its request is dropped. */
  predicate(): boolean;
  /** Returns whether the pop-up belongs to the page on which the player is. If not, it waits. */
  fits?(): boolean;
  /**
   * The window that the pop-up opens. If the player sees it in another way, the request is dropped.
   */
  readonly window?: AnyViewController;
  /**
   * Loads what the pop-up shows, while the player continues to play. Returns false if that failed.
   */
  preload?(): Promise<boolean>;
  /**
   * Shows the pop-up. Calls `onSeen` when the player sees it. The promise settles when the player
   * has finished with the pop-up.
   */
  execute(onSeen: () => void): Promise<unknown>;
}

export interface PopupOptions<C>
  extends Pick<PopupTask, 'every' | 'secondsBetweenShowings' | 'opensForBeginners' | 'fits'> {
  readonly urgency: Urgency | ((controller: C) => Urgency);
  isDue(controller: C): boolean;
  /** Loads what the window shows in addition to its own files. Returns false if that failed. */
  preload?(controller: C): Promise<boolean>;
  /**
   * Opens the window if a plain `showView()` isn't enough. If this opens several windows or asks
   * the server first, it returns a promise, and the next pop-up waits for that.
   */
  open?(controller: C): unknown;
  /** Called when the player sees the window, for example to count this showing. */
  onShown?(controller: C): void;
}

/** Seconds after which other pop-ups no longer wait for a window that is still loading. */
const LOAD_LIMIT = 20;

/**
 * Loads the files of these windows in advance. Returns false if that fails or takes too long. Meant
 * for the `preload` of a pop-up.
 */
export async function preloadWindows(...windows: readonly AnyViewController[]): Promise<boolean> {
  const loads = windows.map((window) => window.viewManager.preloadViewController(window));
  const loading = Promise.all(loads).catch(() => null);
  return (await timers.withTimeout(LOAD_LIMIT, loading)) !== null;
}

/** A pop-up that opens a window, and ends when the window has closed. */
export class ShowViewTask<C extends AnyViewController> implements PopupTask {
  constructor(
    private readonly type: abstract new () => C,
    private readonly options: PopupOptions<C>,
  ) {}

  get every(): PopupTask['every'] {
    return this.options.every;
  }
  get secondsBetweenShowings(): number | undefined {
    return this.options.secondsBetweenShowings;
  }
  get opensForBeginners(): boolean | undefined {
    return this.options.opensForBeginners;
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
