import { BaseController } from '../../core/base-controller';
import { registered } from '../../engine';

/**
 * An activity that a plug-in of the host could show in a window of its own. No build has such a
 * plug-in.
 */
@registered('PluginActivityController')
export class PluginActivityController extends BaseController {
  isShowButton = false;

  canShwo(): false {
    return false;
  }

  showView(onClosed: (wasShown: boolean) => void): void {
    onClosed(false);
  }
}
