/*
 * Connects the game with the host's life cycle and offers the profile button in the drawer. The
 * imports without names matter, because loading those modules registers their agents.
 */
import { defineFeature } from '../../../core/define-feature';
import { followLifeCycle } from '../life-cycle';
import { askForProfileInDrawer } from '../mini-game/profile-button';
import './ad-agent';
import { qq } from './host';
import './login-agent';
import './pay-agent';

export const qqFeature = defineFeature({
  install: (scope) => followLifeCycle(scope, qq()),
  screens: { install: askForProfileInDrawer },
});
