import { Entry } from '../../src/core/entry';
import { registeredName } from '../../src/engine';
import { type AnyViewController, BaseViewController } from '../../src/ui';

/**
 * Returns the controllers of all windows and pages. The keys are the window names that
 * `window-samples.ts` uses, such as "StoreView".
 */
export function controllersByWindow(): Map<string, AnyViewController> {
  const controllers = Entry.instance?.controllersDerivedFrom(BaseViewController) ?? [];
  return new Map(
    controllers.map((one) => [(registeredName(one) ?? '').replace('Controller', ''), one]),
  );
}
