import type { Scope } from '../../core/port';
import { clock, host } from '../../engine';
import { type LaunchOptions, sanitizeQuery } from '../launch-options';
import { tryOrNull } from './host-call';

/**
 * Why the game was opened, as the host reports it. Anybody may have written these values, because
 * they can come from a link.
 */
export interface RawLaunchOptions {
  readonly query?: object | null;
  readonly scene?: number | string;
  readonly referrerInfo?: { readonly appId?: string; readonly extraData?: object | null };
  /** Place in ByteDance's apps from which the game was opened. */
  readonly launch_from?: string;
  readonly location?: string;
}

export interface LifeCycleHost {
  getLaunchOptionsSync(): RawLaunchOptions;
  onShow(listener: (options: RawLaunchOptions) => void): void;
  offShow(listener: (options: RawLaunchOptions) => void): void;
  onHide(listener: () => void): void;
  offHide(listener: () => void): void;
}

/** Returns an empty query if an old host has failed to report its options. */
export function readLaunchOptions(options?: RawLaunchOptions | null): LaunchOptions {
  const { query, scene, referrerInfo, launch_from, location } = options ?? {};
  const read = (values?: object | null) => sanitizeQuery(Object.entries(values ?? {}));
  return {
    query: { ...read(query), ...read({ launch_from, location }) },
    scene: scene === undefined ? undefined : String(scene),
    referrerInfo: referrerInfo?.appId
      ? { appId: referrerInfo.appId, extraData: read(referrerInfo.extraData) }
      : undefined,
  };
}

/**
 * If the game's clock has advanced by this many seconds since the game was hidden, the game must be
 * back, because the clock stands still in the background.
 */
const SURELY_BACK_AFTER = 1;

/**
 * Returns two functions for a host to call: one when the game is back, and one when it goes into
 * the background, where it saves and turns its sound off. Hosts may forget to report the return,
 * for example after a video. Then the player's first touch counts as the return.
 */
export function createLifeCycle(scope: Scope): { show(): void; hide(): void } {
  const { events } = host();
  let hiddenAt = Infinity;
  const show = (): void => {
    hiddenAt = Infinity;
    events.emit('show');
  };
  const hide = (): void => {
    hiddenAt = clock.time;
    events.emit('hide');
  };
  const touch = (): void => {
    if (clock.time > hiddenAt + SURELY_BACK_AFTER) show();
  };
  events.on('pointer-down', touch);
  scope.defer(() => events.off('pointer-down', touch));
  return { show, hide };
}

export function followLifeCycle(scope: Scope, source: LifeCycleHost): void {
  const { show, hide } = createLifeCycle(scope);
  tryOrNull(() => source.onShow(show));
  tryOrNull(() => source.onHide(hide));
  scope.defer(() => {
    tryOrNull(() => source.offShow(show));
    tryOrNull(() => source.offHide(hide));
  });
}
