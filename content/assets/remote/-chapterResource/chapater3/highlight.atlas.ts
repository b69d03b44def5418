/*
 * Makes the third chapter's thumbnails, so the index is 2.
 */
import { chapterThumbnails } from '../../../../art/chapter-thumbnails';

export const chapter3Thumbnails = chapterThumbnails(2);
