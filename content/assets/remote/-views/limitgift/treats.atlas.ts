export { treatPictures } from '../../../../art/limit-gift';
