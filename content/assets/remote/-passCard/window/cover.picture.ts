/*
 * Makes the shared glass cover available as a picture in this folder.
 */
import { glassCover } from '../../../../art/pass-cover';

export const cover = glassCover;
