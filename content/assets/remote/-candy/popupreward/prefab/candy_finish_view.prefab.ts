/*
 * Builds the window with the final ranking of the candy race: a line for the player's rank, four
 * reward cards, a button and confetti.
 */
import {
  button,
  card,
  confetti,
  EVENT_HEAD,
  eventWindow,
  goodsRow,
  label,
  medalOfAnyPlace,
  node,
  plate,
  racerFace,
} from '../../../../../kit';
import { candyLook } from '../../../../../kit/candy';

const HEIGHT = 1110;
/**
 * Leaves 10 between cards that are 112 high.
 */
const STEP = 122;
const size = { width: 626, height: 112 };
/**
 * The upper edge of the free area below the window's head, measured from the middle.
 */
const top = HEIGHT / 2 - EVENT_HEAD;

/**
 * "racer" and "vacant" fill the same space, so only one suits a place. The veil comes last to
 * cover the whole card.
 */
const row = () =>
  card(
    'candy_reward_item',
    size,
    node(
      'racer',
      {},
      card('own', { ...size, tint: 'mint' }),
      racerFace('face', 72, { x: -166, y: 4 }),
      label('name', { size: 31, align: 'left', x: -20, y: 4, width: 180 }),
    ),
    label('vacant', { text: 'candy_vacant', look: 'soft', x: -100, y: 4, width: 220 }),
    medalOfAnyPlace('medals', 76, { x: -260, y: 4 }),
    goodsRow({ x: 190, y: 5, width: 220, size: 88, count: 2 }),
    plate('veil', 'card/veil', { ...size, opacity: 150 }),
  );

/**
 * The four cards are centred at -61, -183, -305 and -427 below their parent.
 */
export const candyFinishRankingView = eventWindow(
  'candy_finish_view',
  candyLook,
  { title: 'candy_room_7', height: HEIGHT },
  label('detail_rank', { size: 38, y: top - 26, width: 600 }),
  node(
    'cards',
    { y: top - 60 },
    ...[0, 1, 2, 3].map((index) => node('place', { y: -STEP * (index + 0.5) }, row())),
  ),
  button('ok_btn', { text: 'candy_go_on', height: 104, y: 96 - HEIGHT / 2 }),
  confetti('confetti', 24, { y: top + 120 }),
);
