import type { Scope } from '../../core/port';
import { clock, host } from '../../engine';
import { type LaunchOptions, sanitizeQuery } from '../launch-options';
import { tryOrNull } from './host-call';

/** As a host tells why it opened the game; anybody may have written it. */
export interface RawLaunchOptions {
  readonly query?: object | null;
  readonly scene?: number | string;
  readonly referrerInfo?: { readonly appId?: string; readonly extraData?: object | null };
  /** ByteDance's places that lead into the game. */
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

/** The game starts also where an old host can't tell why. */
export const tryReadLaunchOptions = (ask: () => RawLaunchOptions): LaunchOptions =>
  tryOrNull(() => readLaunchOptions(ask())) ?? { query: {} };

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

/** Seconds of the game's clock, which stands still in the background. */
const SURELY_BACK_AFTER = 1;

/**
 * What a host calls when the game is back, or in the background, where it saves and falls silent. It may
 * forget to tell of the return, as after a video: then the first touch does.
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
