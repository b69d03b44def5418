import type { Node } from '../engine';
import type { BaseController } from './base-controller';
import type { ViewLayer } from './framework-enum';

/** What the root component asks of the view framework, which stands on a floor above. */
export interface UiRoot {
  /** The container of a layer, or nothing while there is no screen for views. */
  containerForLayer(layer: ViewLayer): Node | null;
  /** Loads and shows the view that lies under all others; fails when it can't be loaded. */
  showRootView(controller: BaseController): Promise<void>;
  /** Every controller passes here once, right after it was made. */
  adoptController(controller: BaseController): void;
}

export const uiRoot: UiRoot = {
  containerForLayer: () => null,
  showRootView: async () => {},
  adoptController: () => {},
};

/** Events that colour the whole game while they last. */
export const festivals = { isHalloween: (): boolean => false };
