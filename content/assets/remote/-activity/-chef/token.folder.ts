import { iconPicture } from '../../../../art/icon-picture';

/** What order cards show for the points of the pass. */
export const token = { 'token.atlas': { icon_hat: iconPicture('bellhop-bell') } };
