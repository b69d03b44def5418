import { itemIdOf } from './chain';
import { gift } from './main-chains';
import { diamonds, energy, items, type Reward } from './reward';
import type { Tables } from './rows';

/** For using what a host offers. Those that come every day stay small. */
export const perkBundles: Readonly<Record<number, readonly Reward[]>> = {
  // QQ: the desktop, the signs, the subscription, the daily share.
  230951: [energy(50), diamonds(20)],
  230952: [energy(30), items(itemIdOf(gift, 3))],
  230953: [energy(30), diamonds(10)],
  230954: [energy(15)],
  // The sidebar.
  230955: [energy(50), diamonds(10), items(itemIdOf(gift, 3))],
  // All notices.
  230956: [energy(30), diamonds(15)],
  // The game club: joining, and each daily task.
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
