/*
 * Turns the chapter story stored under 1050003 into story pages.
 */
import { storyPages } from '../../../../art/story-pages';
import { chapterStories } from '../../../../texts/chapter-stories';

export const story = storyPages(chapterStories[1050003]);
