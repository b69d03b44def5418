/*
 * Builds the candy race's entrance card, which has a medal and two foot texts, and the banner for
 * a full candy store.
 */
import { entranceCard, FOOT_WIDTH, medalOfAnyPlace, textPill } from '../../../kit';
import { bannerView, briefBannerBelowBoard } from '../../../kit/event-board';

const role = 'rose';
/**
 * Both foot texts start hidden and have the same width, so either can be shown in the same place.
 */
const phase = { width: FOOT_WIDTH, active: false } as const;

export const entrance = {
  'candy_entrance.prefab': entranceCard(
    'candy_entrance',
    {
      role,
      token: 'candy',
      foot: [
        textPill('quering', { ...phase, text: 'candy_searching' }),
        textPill('gototown', { ...phase, role: 'jade', text: 'candy_set_out' }),
      ],
    },
    medalOfAnyPlace('ranking', 58, { x: 54, y: 10 }),
  ),
  'candy_container_full_view.prefab': bannerView(
    'candy_container_full_view',
    briefBannerBelowBoard('full', {
      role,
      picture: 'candy',
      title: 'candy_full',
      note: 'candy_full_note',
    }),
  ),
};
