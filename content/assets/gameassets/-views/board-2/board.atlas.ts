export { boardPictures } from '../../../../art/atlases/board';
