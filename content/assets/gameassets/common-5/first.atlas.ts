import { kitPicturesIn } from '../../../art/atlases/common';
import { FIRST_ATLAS } from '../../../art/homes';

export const first = kitPicturesIn(FIRST_ATLAS);
