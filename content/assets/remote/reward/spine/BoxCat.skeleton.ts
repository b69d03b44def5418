export { chestCatSkeleton } from '../../../../art/chest-cat';
