export { stallNpcPictures as peoplePictures } from '../../../art/stall';
