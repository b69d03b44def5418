import { kitPicturesIn } from '../../../art/atlases/common';
import { COMMON_ATLAS } from '../../../art/homes';

export const common = kitPicturesIn(COMMON_ATLAS);
