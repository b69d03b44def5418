import { defineFeature } from '../../../core/define-feature';
import { mainPorts } from '../../../ui/main/ports';
import { followLifeCycle } from '../life-cycle';
import './ad-agent';
import { tt } from './host';
import './login-agent';
import './pay-agent';
import { Recorder } from './recorder';

export const bytedanceFeature = defineFeature({
  install: (scope) => followLifeCycle(scope, tt()),
  screens: { install: (scope) => scope.provide(mainPorts, { recorder: new Recorder() }) },
});
