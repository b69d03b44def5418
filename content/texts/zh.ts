import { guideTexts } from '../tables/guides';
import { boardTexts } from './board';
import { boardTipTexts } from './board-tips';
import { dialogTexts } from './dialogs';
import { itemTexts } from './items';
import { joinTexts } from './join';
import { kitTexts } from './kit';
import { loadingTexts } from './loading';
import { loginTexts } from './login';
import { mainTexts, testTexts } from './main';
import { mapTexts } from './map';
import { nameTexts } from './names';
import { orderTexts } from './orders';
import { placeTexts } from './places';
import { roomTexts } from './rooms';
import { serverTexts } from './server';
import { statusTexts } from './status';
import { storyTexts } from './story';

/** All texts of the game by key. "&0", "&1" … stand for what the game fills in. */
export const zh = joinTexts({
  kitTexts,
  dialogTexts,
  boardTipTexts,
  loadingTexts,
  loginTexts,
  serverTexts,
  storyTexts,
  statusTexts,
  mainTexts,
  testTexts,
  boardTexts,
  orderTexts,
  itemTexts,
  placeTexts,
  roomTexts,
  mapTexts,
  nameTexts,
  guideTexts,
});
