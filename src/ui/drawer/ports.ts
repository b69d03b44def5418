import { PLATFORM_TYPE } from '../../core/framework-enum';

/** What the drawer asks of the floors above it. */
export const drawerPorts = {
  platformType: (): PLATFORM_TYPE => PLATFORM_TYPE.WEB,
};
