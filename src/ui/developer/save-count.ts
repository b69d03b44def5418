import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { timers } from '../../engine';

/** Seconds within which `MAX_SAVES` saves cause a warning. */
const WINDOW = 30;
export const MAX_SAVES = 15;

/** Counts the saves of a test build, so that developers notice a feature that saves too often. */
export const saveCount = {
  /** Number of saves since the developer panel has started counting. Null before that. */
  total: null as number | null,
  inWindow: 0,

  startCounting(): void {
    if (saveCount.total !== null) return;
    saveCount.total = 0;
    timers.loop(WINDOW, WINDOW, () => {
      Logger.debug(`Saves in ${WINDOW} seconds: ${saveCount.inWindow}`);
      saveCount.inWindow = 0;
    });
  },

  countSaveAndCheckLimit(): void {
    if (saveCount.total === null) return;
    saveCount.total++;
    if (++saveCount.inWindow < MAX_SAVES) return;
    const warning = i18nManager.getLabel('test_too_many_saves', [MAX_SAVES]);
    tip(warning);
  },
};
