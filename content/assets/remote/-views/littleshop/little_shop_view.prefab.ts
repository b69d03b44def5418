/*
 * Lays out a full screen shop on the kiosk picture, with six item cards joined by five arrows.
 * Cards and arrows both get their positions from `slot`, so the path stays connected if the slots
 * move. Each card holds its lock, its highlight and three kinds of button from the start.
 * `my_mask` is an inactive layer that can block touches over the cards.
 */
import {
  animatedNpc,
  button,
  card,
  closeButton,
  countdown,
  full,
  icon,
  label,
  node,
  plate,
  prefab,
  ref,
  sprite,
  withAssets,
} from '../../../../kit';

const HERE = 'remote/-views/littleshop';
const hidden = { active: false } as const;
const size = { width: 284, height: 208 };
/**
 * Place of the lock in a card. `unlock_amination` adds it to slot 0, which gives (-72, 62), right
 * over the first card's lock. This holds because `content` has no offset.
 */
const lock = { x: 96, y: -28 };

/**
 * Position of the card with this index. The cards wind down in two columns: from left to right,
 * then from right to left, and so on.
 */
const slot = (index: number) => ({
  x: [0, 3, 4].includes(index) ? -168 : 168,
  y: 90 - 240 * Math.floor(index / 2),
});

const pay = { height: 74, width: 200 } as const;

/**
 * The three buttons have the same place and size and start active, so they cover one another until
 * code hides some. `current` is an inactive card of the same size, first among the children so
 * that goods and buttons stay on top of it.
 */
const shopItem = (index: number) =>
  card(
    `shop_item${index}`,
    { ...size, ...slot(index) },
    card(
      'current',
      { ...size, tint: 'mint', ...hidden },
      sprite('glow', 'glow', { y: 40, width: 270, height: 150, color: '#FFF3B8' }),
    ),
    node('rewards', { y: 42, width: 252, height: 106 }),
    node(
      'buttons',
      { y: -54 },
      button('free_btn', { ...pay, text: 'little_shop_free' }),
      button('video_btn', { ...pay, role: 'sky', icon: 'clapper-board', text: 'little_shop_free' }),
      button('buy_btn', { ...pay, role: 'honey', string: '￥6', labelName: 'price_label' }),
    ),
    icon('lock', 'badge/lock', 44, lock),
    plate(
      'chaozhi',
      'card/tag',
      // The tag is in the middle of the edge, because there are arrows at the corners.
      { y: 110, width: 84, height: 36, angle: 3, ...hidden },
      label('label', { text: 'little_shop_bargain', size: 24, look: 'pale', y: 2 }),
    ),
  );

function arrow(index: number) {
  const [from, to] = [slot(index), slot(index + 1)];
  // The picture points right, which is angle 0. From slot 1 to 2 the step is (0, -240), which
  // gives -90, and from 2 to 3 it is (-336, 0), which gives 180.
  const angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
  // A smaller y is a lower card. Slot 1 to 2 goes down, so its arrow is at x 168 * 1.68 = 282 and
  // y -30.
  const isDown = to.y < from.y;
  // Arrows that point down are at the side of the cards. Between the cards, they would cover
  // buttons and goods.
  const x = isDown ? from.x * 1.68 : 0;
  return sprite('arrow', `${HERE}/arrow`, { x, y: (from.y + to.y) / 2, angle });
}

export const littleShopView = withAssets(
  { reward: prefab(`${HERE}/reward`) },
  node(
    'little_shop_view',
    { pin: full, components: [['ViewOptions', { viewAnimationNode: ref('panel') }]] },
    sprite(
      'panel',
      `${HERE}/kiosk`,
      { y: -36, components: [['TouchBlocker']] },
      animatedNpc('keeper', 'npc4', { x: -236, y: 252, scale: 1.1 }),
      plate(
        'speech',
        'speech/bubble',
        { x: 66, y: 376, width: 400, height: 112, scale: 0.86 },
        label('label', { text: 'little_shop_slogan', size: 32, y: 2 }),
      ),
      countdown('timeLayout', { x: -32, y: 284, scale: 0.9 }),
      plate(
        'ribbon',
        'ribbon/plate-rose',
        { width: 330, height: 84, y: 526 },
        label('title', { text: 'little_shop_title', size: 48, look: 'rose', y: 5 }),
      ),
      node('content', {}, ...[0, 1, 2, 3, 4, 5].map(shopItem)),
      node('arrow_container', {}, ...[0, 1, 2, 3, 4].map(arrow)),
      label('endless_di', { text: 'little_shop_more', size: 22, look: 'soft', y: -532 }),
      node(
        'unlock_amination',
        { x: slot(0).x + lock.x, y: slot(0).y + lock.y },
        icon('unlock_icon', 'unlocked', 64, hidden),
      ),
      node('my_mask', {
        width: 690,
        height: 760,
        y: -160,
        components: [['TouchBlocker']],
        ...hidden,
      }),
      closeButton({ x: 326, y: 530 }),
    ),
  ),
);
