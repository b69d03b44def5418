import { storyPictures } from '../../../art/story';

export const house = storyPictures['house/old']!;
