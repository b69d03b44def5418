import { guideTexts } from '../tables/guides';
import { itemTexts } from './items';
import { kitTexts } from './kit';
import { nameTexts } from './names';
import { placeTexts } from './places';

/** All texts of the game by key. "&0", "&1" … stand for what the game fills in. */
export const zh: Readonly<Record<string, string>> = {
  ...kitTexts,
  ...itemTexts,
  ...placeTexts,
  ...nameTexts,
  ...guideTexts,
};
