import { perkWindow } from '../../../../kit/perk';

export const dySubscribeView = perkWindow('dy_subscribe_view', {
  key: 'subscribe',
  role: 'rose',
  npcs: ['npc8'],
  prop: 'bell',
  steps: { powerRemind: 'high-voltage', boxRemind: 'package', activityOpenNotice: 'party-popper' },
  ticked: true,
});
