export { dressPictures } from '../../../art/atlases/dress';
