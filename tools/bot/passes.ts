import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PassReward } from '../../src/passcard/model/pass-define';
import { type PassName, passNames, payIdOf } from '../../src/passcard/model/pass-settings';
import { SDKManager } from '../../src/platform/sdk-manager';
import { pbMsg } from '../../src/protocol/messages';
import type { Bot, Move } from './feature';
import { declareMoves } from './move-names';
import { paidMove } from './paying';
import { Pause } from './retry-pause';
import type { Touch } from './touch';
import { visibleNode } from './visible-nodes';

const named = declareMoves('passes', {
  all: passNames.map((name) => `claim from the ${name} pass` as const),
  paying: passNames.map((name) => `buy a track of the ${name} pass` as const),
});

/** Seconds between two purchases. */
const PAUSE = 120;
/**
 * A paying player only buys a track after reaching this level of the pass, to see first whether it
 * is worth it.
 */
const BUY_LEVEL = 3;

const trackButtons = [
  [PassReward.Middle, 'middle_pay_btn'],
  [PassReward.High, 'pay_btn'],
] as const;

/**
 * Returns the tactics for one pass: they claim its rewards and buy its tracks. `open` leads the
 * finger from the room to the pass's window. `features/passes.ts` explains the rewards of all
 * passes.
 */
export function passTactics(
  { temperament, world }: Bot,
  name: PassName,
  open: (touch: Touch) => Promise<unknown>,
): Record<'atLeisure' | 'whileBuying', () => Move | undefined> {
  const pause = new Pause(world, PAUSE);
  const through = (button: string) =>
    ({
      page: 'home',
      async byTouch(touch: Touch) {
        await open(touch);
        // Some passes claim a new level by themselves when they open. Then the finger only has to
        // take the rewards from the chest.
        await touch.tap(() =>
          visibleNode('allMask')
            ? undefined
            : (visibleNode(`pass_card_view/panel/${button}`) ??
              visibleNode('reward_view/take/click_btn')),
        );
      },
    }) as const;

  const atLeisure = (): Move | undefined => {
    const pass = passOf(name);
    if (!pass.isOpenToPlayer) return undefined;
    if (pass.isHasUnGeted()) {
      const byRules = () => pass.getAllRewards();
      return { name: named(`claim from the ${name} pass`), byRules, ...through('foot/getAllBtn') };
    }
    const [track, button] = trackButtons.find(([one]) => !pass.getPaied(one)) ?? [];
    if (!track || !temperament.pays || pass.level < BUY_LEVEL) return undefined;
    // When the time for playing is over, the pass's window only leads to a reminder, so nothing can
    // be bought there.
    if (!pass.isOpenCanPlay) return undefined;
    if (!pause.isOver || SDKManager.Pay.isBuying) return undefined;
    const purchase = paidMove({
      name: named(`buy a track of the ${name} pass`),
      pointType: pbMsg.EnPayPointType.POINT_HOT_SELL,
      id: payIdOf(name, track),
      price: pass.priceOf(track) ?? 0,
      goods: [],
      byRules: () => pass.buyPassCard(track),
      ...through(`head/track/${button}`),
    });
    return pause.beginWhenMade(purchase);
  };
  // For paying players. They always have something more urgent to do than the tactic `leisure`, so
  // they look after the pass here, until they have bought its highest track.
  const whileBuying = () =>
    temperament.pays && !passOf(name).getPaied(PassReward.High) ? atLeisure() : undefined;
  return { atLeisure, whileBuying };
}
