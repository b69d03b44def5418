/*
 * Packs the loading screen's pictures, which `own` addresses by name.
 */
import { loadingPictures } from '../../../art/atlases/loading';

export const loading = loadingPictures;
