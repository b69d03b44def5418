import { i18nManager } from '../../core/i18n-manager';
import { host } from '../../engine';
import { tipDialog } from '../../protocol/ports';
import { LoginTask } from './login-task';

/**
 * Warns a player whose login could not be stored on the device. Called when the game opens, so that
 * they know it before they have much to lose.
 */
export function warnIfStorageFull(): void {
  if (!LoginTask.isStorageFull) return;
  const { isForbidden } = host().preferences;
  tipDialog.show({
    text: i18nManager.getLabel(isForbidden ? 'storage_forbidden' : 'storage_full'),
    button: i18nManager.getLabel('ui_ok'),
    onPress: () => {},
  });
}
