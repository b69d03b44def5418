export { neighbourPictures } from '../../../art/atlases/neighbours';
