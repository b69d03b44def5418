/*
 * Gathers the server's features into one ordered list, so that code which needs their routes,
 * login replies, save checks or erase steps can go through a single array instead of knowing the
 * modules by name.
 */
import type { Feature } from '../messages/feature';
import { activities } from './activities';
import { cards } from './cards';
import { channelLogin } from './channel-login';
import { club } from './club';
import { configuration } from './configuration';
import { exchangeCodes } from './exchange-codes';
import { invites } from './invites';
import { jigsaw } from './jigsaw';
import { limitGift } from './limit-gift';
import { login } from './login';
import { lostGifts } from './lost-gifts';
import { mail } from './mail';
import { notices } from './notices';
import { partnerGame } from './partner-game';
import { payment } from './payment';
import { races } from './races';
import { ranks } from './ranks';
import { save } from './save';
import { storeCards } from './store-cards';

/**
 * The position of an entry matters where one feature uses what another has put into the login
 * message. A new feature has to be added here as well as imported, or its routes and hooks, such
 * as `onErase`, can't be reached through this list.
 */
export const features: readonly Feature[] = [
  login,
  // Must come before `ranks`, which reads the player's name and picture that this feature adds to
  // the login.
  channelLogin,
  configuration,
  save,
  activities,
  payment,
  limitGift,
  storeCards,
  cards,
  jigsaw,
  races,
  lostGifts,
  mail,
  notices,
  exchangeCodes,
  invites,
  partnerGame,
  club,
  ranks,
];
