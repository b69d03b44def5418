export { laterPictures } from '../../../art/atlases/first';
