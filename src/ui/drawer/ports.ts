import { PLATFORM_TYPE } from '../../core/framework-enum';
import { slot } from '../../core/port';

/** What the drawer asks of the floors above it. */
export const drawerPorts = slot('drawerPorts', {
  platformType: (): PLATFORM_TYPE => PLATFORM_TYPE.WEB,
});
