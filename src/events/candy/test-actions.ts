/*
 * Gives two developer commands their candy actions: one adds 30 candy at the given point, the
 * other opens the pass reminder window for 'candy'.
 */
import { Entry } from '../../core/entry';
import { PassCardRemindViewController } from '../../passcard/reminder/remind-view-controllers';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { CandyController } from './candy-controller';

export const testActions: TestActions = {
  [TestFun.AddSpaceStar]: {
    run: (point) => CandyController.instance.candyData.addCandy(30, point),
  },
  [TestFun.PayTest]: {
    run: () => Entry.require(PassCardRemindViewController).showView({ name: 'candy' }),
  },
};
