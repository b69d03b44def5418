export { leaguePictures } from '../../../../art/league';
