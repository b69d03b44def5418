/*
 * Lists four kinds of notices to subscribe to, one more than dy_subscribe_view: the notice that an
 * activity closes.
 */
import { perkWindow } from '../../../../kit/perk';

export const subscribeView = perkWindow('subscribe_view', {
  key: 'subscribe',
  role: 'grape',
  npcs: ['npc2'],
  prop: 'alarm-clock',
  steps: {
    subscribe_powerRemind: 'high-voltage',
    subscribe_boxRemind: 'package',
    subscribe_activityOpenNotice: 'party-popper',
    subscribe_activityCloseNotice: 'hourglass-not-done',
  },
  ticked: true,
});
