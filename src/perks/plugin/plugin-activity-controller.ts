import { BaseController } from '../../core/base-controller';
import { registered } from '../../engine';

/** An activity that a plug-in of the host would run in a window of its own. No build has one. */
@registered('PluginActivityController')
export class PluginActivityController extends BaseController {
  isShowButton = false;

  canShwo(): boolean {
    return false;
  }

  /** `onClosed` learns whether the activity was shown. */
  showView(onClosed: (wasShown: boolean) => void): void {
    onClosed(false);
  }
}
