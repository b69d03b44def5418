import { iconPicture } from '../../../../art/icon-picture';

/** Icon for the points of the chef pass on order cards. */
export const token = { 'token.atlas': { icon_hat: iconPicture('bellhop-bell') } };
