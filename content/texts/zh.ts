import { guideTexts } from '../tables/guides';
import { dialogTexts } from './dialogs';
import { itemTexts } from './items';
import { joinTexts } from './join';
import { kitTexts } from './kit';
import { loginTexts } from './login';
import { nameTexts } from './names';
import { placeTexts } from './places';

/** All texts of the game by key. "&0", "&1" … stand for what the game fills in. */
export const zh = joinTexts({
  kitTexts,
  dialogTexts,
  loginTexts,
  itemTexts,
  placeTexts,
  nameTexts,
  guideTexts,
});
