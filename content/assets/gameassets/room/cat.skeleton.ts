export { catSkeleton } from '../../../art/rooms/dancing-cat';
