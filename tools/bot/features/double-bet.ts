import { BoardFuncHelper } from '../../../src/board/model/board-func-helper';
import { ResourceType } from '../../../src/player/resource-type';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';

const named = declareMoves('board', { all: ['switch the double bet'] });

const BET = 'the double bet';
/** With less energy, the last tap might cost more than is left. */
const MIN_ENERGY = 10;
/** Seconds of play for which the double bet stays on. */
const DURATION = 60;

const hasEnergy = (): boolean => balanceOf(ResourceType.Power) >= MIN_ENERGY;

const isOn = () => BoardFuncHelper.isDoubleBetEnable;

/** Sometimes switches the double bet on for a while. `tapProducer` lists what a tap costs then. */
export const feature = defineBotFeature((bot) => {
  let until = 0;
  const toggle = (): Move => ({
    name: named('switch the double bet'),
    change: [[BET, isOn() ? -1 : 1]],
    byRules: () => BoardFuncHelper.toggleDoubleBet(),
    byTouch: (touch) => touch.tap('double_bet'),
  });
  return {
    holdings: () => [[BET, Number(isOn())]],
    explainChangesFromNow: () => (open, move) => {
      if (move?.name === 'follow a guide') open.delete(BET);
    },
    tactics: {
      deliver: () => isOn() && (bot.secondsPlayed > until || !hasEnergy()) && toggle(),
    },
    whims: [
      () => {
        if (!BoardFuncHelper.isDoubleBetFuncOpen || !hasEnergy()) return undefined;
        until = bot.secondsPlayed + DURATION;
        return toggle();
      },
    ],
  };
});
