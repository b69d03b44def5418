export { smokePuff } from '../../../art/rooms/smoke';
