import { perkWindow } from '../../../../kit/perk';

export const subscribeView = perkWindow('subscribe_view', {
  key: 'subscribe',
  role: 'grape',
  npcs: ['npc2'],
  prop: 'alarm-clock',
  steps: {
    powerRemind: 'high-voltage',
    boxRemind: 'package',
    activityOpenNotice: 'party-popper',
    activityCloseNotice: 'hourglass-not-done',
  },
  ticked: true,
});
