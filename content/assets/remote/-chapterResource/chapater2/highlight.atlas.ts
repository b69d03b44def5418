import { chapterThumbnails } from '../../../../art/chapter-thumbnails';

export const highlight = chapterThumbnails(1);
