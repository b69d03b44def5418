/*
 * Lists three kinds of notices to subscribe to; it shares its key and step names with
 * subscribe_view.
 */
import { perkWindow } from '../../../../kit/perk';

export const dySubscribeView = perkWindow('dy_subscribe_view', {
  key: 'subscribe',
  role: 'rose',
  npcs: ['npc8'],
  prop: 'bell',
  steps: {
    subscribe_powerRemind: 'high-voltage',
    subscribe_boxRemind: 'package',
    subscribe_activityOpenNotice: 'party-popper',
  },
  ticked: true,
});
