import { cardId, mainGroups, seasonGroups } from '../tables/cards';
import { npcs } from '../tables/themes';

/** Names of cards, npcs, boards, packs and cups. */
export const nameTexts = {
  ...Object.fromEntries([
    ...[...mainGroups, ...seasonGroups].flatMap((group) => [
      [`cards_${group.id}`, group.name],
      ...group.cards.map((name, index) => [`card_${cardId(group, index)}`, name]),
    ]),
    ...npcs.map((name, index) => [`npc_${index + 1}`, name]),
  ]),
  theme_lane: '桂花巷',
  theme_summer: '夏日海滩',
  theme_scratch: '刮刮乐',
  theme_balloon: '气球节',
  theme_halloween: '南瓜夜',
  theme_firefly: '萤火林',
  theme_midautumn: '月圆夜',
  theme_space: '星际',
  theme_workshop: '小工坊',
  theme_candy: '糖果路',
  gift_starter: '新邻居礼包',
  gift_energy: '体力礼包',
  pass_daily: '每日任务',
  club_join: '加入巷子俱乐部',
};
