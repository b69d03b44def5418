/*
 * Ties the game to the life cycle of WeChat's host. Its screens part adds the request for the
 * player's profile to the drawer, and gives the drawer a link to the share window, whose view is
 * loaded on demand. The bare imports register the agents.
 */
import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { drawerLinks } from '../../../ui/drawer/ports';
import { followLifeCycle } from '../life-cycle';
import { askForProfileInDrawer } from '../mini-game/profile-button';
import './ad-agent';
import { wx } from './host';
import './login-agent';
import './pay-agent';
import { WxShareViewController } from './wx-share-view-controller';

export const wechatFeature = defineFeature({
  install: (scope) => followLifeCycle(scope, wx()),
  screens: {
    controllers: [WxShareViewController],
    views: { WxShareView: () => import('./wx-share-view') },
    install(scope) {
      askForProfileInDrawer(scope);
      scope.provide(drawerLinks, {
        wxShare: { open: () => Entry.require(WxShareViewController).showView(undefined) },
      });
    },
  },
});
