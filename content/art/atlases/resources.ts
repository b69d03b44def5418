import { itemPicture } from '../items';
import type { Pictures } from '../picture';

/**
 * Pictures of resources and rewards, by the names that code uses: "res_" with the resource's
 * number, and a few larger ones for windows that give rewards.
 */
const art = {
  res_0: 'star',
  res_1: 'high-voltage',
  res_2: 'gem-stone',
  res_3: 'coin',
  res_4: 'sports-medal',
  res_6: 'admission-tickets',
  res_15: 'rose',
  res_16: 'puzzle-piece',
  res_17: 'puzzle-piece',
  res_18: 'glowing-star',
  res_19: 'bone',
  res_20: 'waxing-crescent-moon',
  res_21: 'coin',
  res_22: 'ticket',
  res_23: 'hammer',
  res_24: 'ribbon',

  award_tili: 'heap:high-voltage:3',
  award_diamond: 'heap:gem-stone:3',
  icon_tili_5: 'heap:high-voltage:5',
  icon_diamond_5: 'heap:gem-stone:5',
  icon_coins_6: 'heap:coin:6',
  icon_disco_7: 'heap:ticket:3',
  icon_disco_8: 'heap:ticket:5',
  icon_stick01: 'hammer',
  icon_stick02: 'heap:hammer:3',
  icon_stick03: 'heap:hammer:5',
  egg_gold: 'egg@gold',
  egg_gold06: 'heap:egg:5',
  puzzle_omnipotent: 'puzzle-piece@gold',

  // Cards that the store sells, with the same emblems as in the store: trial, VIP, weekly pass and
  // skip-ad.
  icon_vip: 'ribbon',
  icon_month: 'crown',
  icon_week_1: 'battery',
  icon_ad: 'clapper-board',
  icon_mgg01: 'admission-tickets',
  icon_trash: 'wastebasket',
  icon_time01: 'alarm-clock',
} as const;

export const resourcePictures: Pictures = Object.fromEntries(
  Object.entries(art).map(([name, drawing]) => [name, itemPicture(drawing)]),
);
