export { storePictures } from '../../../../art/store';
