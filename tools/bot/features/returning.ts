import {
  claimTodaysGift,
  giftsOfAllDays,
  isGiftDue,
  returningData,
} from '../../../src/activities/returning/returning-gifts';
import { ClientButtonType } from '../../../src/core/button-types';
import { defineBotFeature } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('returning', { all: ['take a gift for coming back'] });

const tapToday = (touch: Touch) => touch.tap(`sigin_item${returningData().signinDays}`);

/**
 * The gifts for players who return after a long break. The bot takes them through their entrance,
 * or when their window opens by itself.
 */
export const feature = defineBotFeature(() => ({
  explainsFirst: true,
  explainChangesFromNow() {
    const before = returningData().signinTime;
    return (open) => {
      const { signinDays, signinTime } = returningData();
      if (signinTime > before) open.explain(amountsInBooks(giftsOfAllDays()[signinDays - 1] ?? []));
    };
  },
  tactics: {
    collect: () =>
      isGiftDue() && {
        name: named('take a gift for coming back'),
        page: 'home',
        byRules: claimTodaysGift,
        async byTouch(touch) {
          await touch.tapEntrance(ClientButtonType.RETURNING);
          await tapToday(touch);
          await touch.handleWindowsUntil(() => !visibleNode('returning_view'));
        },
      },
  },
  windows: { 'returning_view/panel/tip_label': tapToday },
}));
