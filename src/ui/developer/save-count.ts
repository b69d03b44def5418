import { BehaviorSubject } from 'rxjs';
import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { TipsManager } from '../../core/tips-manager';
import { timers } from '../../engine';

/** Seconds in which so many saves are too many. */
const WINDOW = 30;
export const MOST_SAVES = 15;

/** Counts the saves of a test build, so that a feature that saves too often is noticed. */
export const saveCount = {
  /** Of this run; there is none until the panel has started. */
  total: null as BehaviorSubject<number> | null,
  /** Of each window that is over. */
  ofWindow: null as BehaviorSubject<number> | null,
  inWindow: 0,

  start(): void {
    if (saveCount.total || !GameUtils.isTest()) return;
    saveCount.total = new BehaviorSubject(0);
    saveCount.ofWindow = new BehaviorSubject(0);
    timers.loop(WINDOW, WINDOW, () => {
      Logger.debug(`Saves in ${WINDOW} seconds: ${saveCount.inWindow}`);
      saveCount.ofWindow?.next(saveCount.inWindow);
      saveCount.inWindow = 0;
    });
  },

  add(): void {
    const { total } = saveCount;
    if (!total) return;
    total.next(total.value + 1);
    if (++saveCount.inWindow < MOST_SAVES) return;
    const warning = i18nManager.getLabel('test_too_many_saves', [MOST_SAVES]);
    Entry.require(TipsManager).show(warning);
  },
};
