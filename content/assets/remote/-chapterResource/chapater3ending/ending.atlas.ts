/*
 * Turns the texts of the ending story into story pages.
 */
import { storyPages } from '../../../../art/story-pages';
import { endingStory } from '../../../../texts/chapter-stories';

export const ending = storyPages(endingStory);
