/*
 * Makes the first chapter's thumbnails; the index counts from zero.
 */
import { chapterThumbnails } from '../../../../art/chapter-thumbnails';

export const chapter1Thumbnails = chapterThumbnails(0);
