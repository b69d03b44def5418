export { commonPictures } from '../../../art/atlases/common';
