import { itemIdOf } from './chain';
import { gift } from './main-chains';
import { diamonds, energy, items, type Reward } from './reward';
import type { Tables } from './rows';

/** Rewards for using features of the platform that the game runs on. Daily rewards are small. */
export const perkBundles: Readonly<Record<number, readonly Reward[]>> = {
  // On QQ: for the desktop shortcut, the colour sign, the subscription, and the daily share.
  230951: [energy(50), diamonds(20)],
  230952: [energy(30), items(itemIdOf(gift, 3))],
  230953: [energy(30), diamonds(10)],
  230954: [energy(15)],
  // For opening the game from the platform's sidebar.
  230955: [energy(50), diamonds(10), items(itemIdOf(gift, 3))],
  // For allowing all notifications.
  230956: [energy(30), diamonds(15)],
  // For joining the game club, and for each of its daily tasks.
  230957: [energy(30), diamonds(10)],
  230958: [energy(10)],
};

const [joined, likes, comments] = [1, 4, 5];
const daily = { RefreshType: 1, Reward: '230958' };

export const perks = {
  gamecircleTaskss: [
    { id: '1730001', TaskType: joined, OrderNum: 1, Reward: '230957', TaskTitle: 'club_join' },
    { id: '1730002', TaskType: likes, OrderNum: 3, TaskTitle: 'club_like', ...daily },
    { id: '1730003', TaskType: comments, OrderNum: 1, TaskTitle: 'club_comment', ...daily },
  ],
} satisfies Tables;
