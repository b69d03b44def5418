import { storyPictures } from '../../../../art/story';

export const story = storyPictures;
