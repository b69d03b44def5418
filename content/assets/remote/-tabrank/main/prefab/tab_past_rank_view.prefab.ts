/*
 * Shows a past ranking of the league: a result line above the list. A click on the mask hides the
 * window, and the badge atlas comes along as an asset.
 */
import { label, rankList, window, withAssets } from '../../../../../kit';
import { badgeAtlas } from '../../../../../kit/league';

export const tabPastRankView = withAssets(
  { badges: badgeAtlas },
  window(
    'tab_past_rank_view',
    {
      titleKey: 'league_past_peak',
      role: 'grape',
      width: 690,
      height: 1060,
      view: { hideWhenClickMask: true },
    },
    label('result', { size: 29, look: 'soft', y: 440, width: 600 }),
    rankList('ranking', { width: 656, height: 900, y: -46 }),
  ),
);
