export { catPictures } from '../../../art/rooms/dancing-cat';
