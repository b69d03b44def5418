import { picturesOf } from '../../../art/atlases/common';
import { FIRST } from '../../../art/homes';

export const first = picturesOf(FIRST);
