export { firstPictures } from '../../../art/atlases/first';
