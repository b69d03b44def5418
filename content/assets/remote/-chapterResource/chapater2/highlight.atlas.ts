/*
 * Makes the second chapter's thumbnails, so the index is 1.
 */
import { chapterThumbnails } from '../../../../art/chapter-thumbnails';

export const chapter2Thumbnails = chapterThumbnails(1);
