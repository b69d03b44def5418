export { peoplePictures } from '../../../art/stall';
