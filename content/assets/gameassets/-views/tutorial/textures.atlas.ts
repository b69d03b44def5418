export { tutorialPictures } from '../../../../art/tutorial';
