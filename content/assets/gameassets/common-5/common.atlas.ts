/*
 * Collects the kit pictures whose home is the common atlas.
 */
import { kitPicturesIn } from '../../../art/atlases/common';
import { COMMON_ATLAS } from '../../../art/homes';

export const commonPictures = kitPicturesIn(COMMON_ATLAS);
