/*
 * Ties the game to the life cycle of Vivo's host. The bare imports run the agents' modules, whose
 * decorators register the classes.
 */
import { defineFeature } from '../../../core/define-feature';
import { followLifeCycle } from '../life-cycle';
import './ad-agent';
import { qg } from './host';
import './login-agent';
import './pay-agent';

export const vivoFeature = defineFeature({ install: (scope) => followLifeCycle(scope, qg()) });
