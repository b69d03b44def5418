export { pigPictures } from '../../../../art/piggy-bank';
