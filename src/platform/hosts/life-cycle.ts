import type { Scope } from '../../core/port';
import { host } from '../../engine';
import { checkQuery, type LaunchOptions } from '../launch-options';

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

export function readLaunchOptions(options: RawLaunchOptions): LaunchOptions {
  const { query, scene, referrerInfo, launch_from, location } = options;
  const read = (values?: object | null) => checkQuery(Object.entries(values ?? {}));
  return {
    query: { ...read(query), ...read({ launch_from, location }) },
    scene: scene === undefined ? undefined : String(scene),
    referrerInfo: referrerInfo?.appId
      ? { appId: referrerInfo.appId, extraData: read(referrerInfo.extraData) }
      : undefined,
  };
}

/** The game saves and falls silent when its host sends it to the background. */
export function followLifeCycle(scope: Scope, source: LifeCycleHost): void {
  const show = () => host().events.emit('show');
  const hide = () => host().events.emit('hide');
  source.onShow(show);
  source.onHide(hide);
  scope.defer(() => {
    source.offShow(show);
    source.offHide(hide);
  });
}
