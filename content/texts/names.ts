import { npcs } from '../tables/themes';

/** Names of NPCs, board themes, gift packs and cups. */
export const nameTexts = {
  ...Object.fromEntries(npcs.map((name, index) => [`npc_${index + 1}`, name])),
  theme_lane: '桂花巷',
  theme_summer: '夏日海滩',
  theme_scratch: '刮刮乐',
  theme_balloon: '气球之旅',
  theme_halloween: '南瓜派对',
  theme_firefly: '萤火森林',
  theme_midautumn: '团圆佳节',
  theme_space: '太空旅行',
  theme_workshop: '精灵工坊',
  theme_candy: '糖果奇遇',
  gift_starter: '新邻居礼包',
  gift_energy: '体力礼包',
  pass_daily: '每日任务',
};
