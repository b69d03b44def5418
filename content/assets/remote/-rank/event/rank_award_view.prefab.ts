/*
 * Builds the view that shows a player's final rank in an event, with the score, the awards and a
 * button to claim them. A full-screen press area lies behind the sheet, and the sheet is the part
 * that the opening animation moves. The awards node starts empty, and rank_prize is attached as an
 * asset to fill it.
 */
import {
  button,
  confetti,
  full,
  icon,
  label,
  node,
  panel,
  plate,
  prefab,
  pressable,
  ref,
  sunburst,
  sunkenPanel,
  withAssets,
} from '../../../../kit';
import { rankEventVariants, rankTitle } from '../../../../kit/event-rank';

/**
 * The score plate and the point icon of each event variant share this place, because the icon is
 * not a child of the plate. Its x is -200 / 2 + 8 = -92, at the plate's left end.
 */
const SCORE = { y: -34, width: 200 };
/**
 * All four lie in the same place and only the first starts visible, so changing the rank means
 * hiding one and showing another.
 */
const trophies = ['1st-place-medal', '2nd-place-medal', '3rd-place-medal', 'sports-medal'];

export const rankAwardView = withAssets(
  { rank_prize: prefab('remote/-rank/ranklist/rank_prize') },
  node(
    'rank_award_view',
    {
      pin: full,
      components: [
        [
          'ViewOptions',
          {
            viewAnimationNode: ref('sheet'),
            maskOpacity: 205,
            shadeStays: true,
            destroyWhenClose: true,
            destroyDelay: 30,
          },
        ],
      ],
    },
    node('all_mask', pressable({ pin: full })),
    node(
      'sheet',
      {},
      ...sunburst(250),
      panel('panel', { width: 640, height: 470, y: -80 }),
      node(
        'trophies',
        { y: 268 },
        ...trophies.map((name, index) => icon(name, name, 290, index > 0 ? { active: false } : {})),
      ),
      label('ranking_label', { string: '1', size: 56, y: 52, width: 540 }),
      plate(
        'score',
        'pill/dark',
        { ...SCORE, height: 52 },
        label('score_label', { string: '0', size: 31, look: 'number', x: 14, width: 140 }),
      ),
      rankEventVariants(({ point }, name) => [
        rankTitle(name, 500),
        icon('point', point, 66, { x: -SCORE.width / 2 + 8, y: SCORE.y }),
      ]),
      sunkenPanel('well', { width: 560, height: 180, y: -178 }),
      node('awards', { width: 520, height: 150, y: -176 }),
      button('claim_btn', { text: 'event_rank_award_ok', height: 104, y: -420 }),
      confetti('confetti', 28, { y: 200 }),
    ),
  ),
);
