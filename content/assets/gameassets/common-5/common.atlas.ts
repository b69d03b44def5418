import { picturesOf } from '../../../art/atlases/common';
import { COMMON } from '../../../art/homes';

export const common = picturesOf(COMMON);
