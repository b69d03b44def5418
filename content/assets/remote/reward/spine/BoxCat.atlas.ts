export { chestCatPictures } from '../../../../art/chest-cat';
