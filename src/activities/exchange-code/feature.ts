/*
 * Registers the gift code window and gives the drawer a link that opens it. The view's code is
 * imported only when its loader function is called.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { drawerLinks } from '../../ui/drawer/ports';
import { ExchangeCodeViewController } from './exchange-code-view-controller';

/** Gift codes that the player types in. */
export const exchangeCodeFeature = defineFeature({
  screens: {
    controllers: [ExchangeCodeViewController],
    views: { ExchangeCodeView: () => import('./exchange-code-view') },
    install(scope) {
      const open = () => Entry.require(ExchangeCodeViewController).showView();
      scope.provide(drawerLinks, { exchangeCode: { open } });
    },
  },
});
