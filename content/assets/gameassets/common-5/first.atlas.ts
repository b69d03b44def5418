/*
 * Collects the kit pictures whose home is the first atlas.
 */
import { kitPicturesIn } from '../../../art/atlases/common';
import { FIRST_ATLAS } from '../../../art/homes';

export const firstPictures = kitPicturesIn(FIRST_ATLAS);
