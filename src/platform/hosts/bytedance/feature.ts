/*
 * Connects the game to the ByteDance host. Installing the feature hands the host to the life-cycle
 * code, and installing its screens offers a recorder to the main screen and sets a button variant
 * for the status bar.
 */
import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { VariantManager, VariantType } from '../../../core/variant-manager';
import { mainPorts } from '../../../ui/main/ports';
import { statusBarStarted } from '../../../ui/status/ports';
import { tryOrNull } from '../host-call';
import { followLifeCycle } from '../life-cycle';
import './ad-agent';
import { tt } from './host';
import './login-agent';
import './pay-agent';
import { Recorder } from './recorder';

export const bytedanceFeature = defineFeature({
  install: (scope) => followLifeCycle(scope, tt()),
  screens: {
    install(scope) {
      // Stays null if the host lacks the manager or throws, and then no recorder port is provided.
      const recorder = tryOrNull(() => {
        const manager = tt().getGameRecorderManager?.();
        return manager ? new Recorder(manager) : null;
      });
      if (recorder) scope.provide(mainPorts, { recorder });
      scope.add(statusBarStarted, () =>
        Entry.require(VariantManager).setVariant('tt', VariantType.ICON_VIDEO),
      );
    },
  },
});
