/*
 * Builds the window for card packs, with a fan of three cards in front of the introduction's
 * scene.
 */
import { eventPacksWindow } from '../../../../kit';
import { cardFan } from '../../../../kit/album';

export const cardBoxPacksView = eventPacksWindow(
  'card_gift_view',
  {
    role: 'honey',
    scene: 'remote/-card/introduce/scene',
    cast: [cardFan('fan', [1330009, 1330006, 1330001], { scale: 0.76, y: -10 })],
  },
  { title: 'album_packs', note: 'album_packs_note' },
);
