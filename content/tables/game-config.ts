import { bundles } from './bundles';
import { cardOrders } from './card-orders';
import { cards } from './cards';
import { chefBoard } from './chef-board';
import { choiceBoxes } from './choice-boxes';
import { cupBoard } from './cup-board';
import { dream } from './dream';
import { friendInvites } from './friend-invites';
import { guides } from './guides';
import { jigsaw } from './jigsaw';
import { levels } from './levels';
import { littleShop } from './little-shop';
import { mainItems } from './main-items';
import { midAutumnBoard } from './mid-autumn-board';
import { offers } from './offers';
import { orders } from './orders';
import { passes } from './passes';
import { perks } from './perks';
import { pet } from './pet';
import { races } from './races';
import { ranks } from './ranks';
import { regions } from './regions';
import { roomTables } from './rooms';
import { roseOrders } from './rose-orders';
import type { Tables } from './rows';
import { scratch } from './scratch';
import { shop } from './shop';
import { smartOrders } from './smart-orders';
import { startBoard } from './start-board';
import { taskPass } from './task-pass';
import { themes } from './themes';
import { tunables } from './tunable-rows';
import { videos } from './videos';
import { warehouse } from './warehouse';
import { workshop } from './workshop';

/**
 * The tables of each file in this folder. The keys are the file names, so that the content build
 * can name the file with the mistake.
 */
export const tableFiles: Readonly<Record<string, Tables>> = {
  'main-items': mainItems,
  'choice-boxes': choiceBoxes,
  'start-board': startBoard,
  levels,
  orders,
  'smart-orders': smartOrders,
  rooms: roomTables,
  guides,
  'tunable-rows': tunables,
  bundles,
  shop,
  offers,
  'little-shop': littleShop,
  videos,
  warehouse,
  themes,
  passes,
  perks,
  'task-pass': taskPass,
  'rose-orders': roseOrders,
  cards,
  'card-orders': cardOrders,
  'friend-invites': friendInvites,
  dream,
  pet,
  jigsaw,
  scratch,
  workshop,
  races,
  ranks,
  regions,
  'cup-board': cupBoard,
  'chef-board': chefBoard,
  'mid-autumn-board': midAutumnBoard,
};

/** All tables of the game's design in one object, as the game loads them. */
export const gameConfig: Tables = Object.assign({}, ...Object.values(tableFiles));
