import { Entry } from '../../../src/core/entry';
import { stage } from '../../../src/engine';
import type { GuideData } from '../../../src/guide/guide-data';
import { GuideManager } from '../../../src/guide/guide-manager';
import { centerOf, shapeContains } from '../../../src/guide/tutorial-defines';
import { ResourceType } from '../../../src/player/resource-type';
import { ShopType } from '../../../src/player/user-shop-data-model';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { refillAmount } from '../../../src/store/energy/energy-refill';
import { isAvailable, isFree, rewardOf } from '../../../src/store/shop/goods';
import { getShowModelByType } from '../../../src/store/shop/sections';
import { TaskManager } from '../../../src/tasks/task-manager';
import { mainBoard } from '../board-snapshot';
import { type Bot, defineBotFeature, type Move } from '../feature';
import { followGuideHand, forcedStep, isAwaitingTouch } from '../follow-guide';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import { boardView, type Touch } from '../touch';
import { changeWhenUsed } from './board';
import { TAKE_BUBBLE } from './bubbles';
import { deliver } from './orders';
import { build } from './rooms';

const named = declareMoves('guide', { touch: ['wait for a guide', 'follow a guide'] });

const ENERGY = resourceName(ResourceType.Power);
/** Number of touches elsewhere that a contrary player makes before following the guide. */
const STRAY_TOUCHES = 6;

type ExpectedEffect = Partial<Pick<Move, 'name' | 'change'>>;

/**
 * Expected changes of a guide's steps, by the action of the step. If a feature has guides of its
 * own, its `explainChangesFromNow` explains what their steps change.
 */
const effects: Readonly<Record<string, (step: GuideData) => ExpectedEffect>> = {
  // One tap may make several items. It costs no energy.
  BoardBorn: ({ actionTexts }) => ({
    change: actionTexts.map((text) => [text.split('_')[1] ?? '', 1] as const),
  }),
  BoardMerge(step): ExpectedEffect {
    const { id = '', mergeTarget = '' } = itemAt(step)?.itemConfig ?? {};
    return {
      change: [
        [id, -2],
        [mergeTarget, 1],
      ],
    };
  },
  BoardUseResourceItem(step): ExpectedEffect {
    const item = itemAt(step);
    // The first tap only selects the item.
    return item && boardView().selectItem?.item === item ? { change: changeWhenUsed(item) } : {};
  },
  BoardUnlock(): ExpectedEffect {
    const [bubble] = mainBoard().gameBubbles;
    const isBubble = bubble && GuideManager.instance.runningChecker === 'BubbleChecker';
    return isBubble ? { name: TAKE_BUBBLE, change: [[bubble.item.itemId, 1]] } : {};
  },
  TaskFinish(): ExpectedEffect {
    const [order] = TaskManager.instance.getSortAllDoingTasks();
    return order ? nameAndChange(deliver(order, boardView().boardData)) : {};
  },
  BuildRoomObject(): ExpectedEffect {
    const { mainRoom: room } = RoomInfoProvider;
    const objectId = room.nextToBuildObjectIds().find((id) => room.canRoomObjectBuild(id));
    return objectId ? nameAndChange(build(objectId)) : {};
  },
  Press({ configModel }): ExpectedEffect {
    const gift = getShowModelByType(ShopType.EveryDay).find(isFree);
    const isGift = gift && isAvailable(gift) && configModel.locations[0] === 'StoreFree';
    return isGift ? { change: amountsInBooks([rewardOf(gift)]) } : {};
  },
  FreeBuyEnergy: () => ({ change: [[ENERGY, refillAmount()]] }),
};

/**
 * Does what the pointing hand shows, in every guide that blocks the rest of the screen. Hints can
 * be ignored.
 */
export const feature = defineBotFeature((bot) => ({
  forcedMove() {
    const step = forcedStep();
    return step && (isAwaitingTouch(step) ? followStep(step, bot) : wait);
  },
  explainChangesFromNow() {
    const guides = Entry.getManager(GuideManager);
    const wasRookie = guides?.isCheckerSatisfied('RookieGuideChecker');
    // If the app is killed during the first guide, the player starts the game from the beginning.
    // So all differences are accepted.
    return (open) => wasRookie && guides !== Entry.getManager(GuideManager) && open.clear();
  },
}));

const wait: Move = {
  name: named('wait for a guide'),
  page: 'any',
  byRules: () => {},
  byTouch: () => {},
};

function followStep(step: GuideData, bot: Bot): Move {
  const [kind = ''] = step.actionTexts[0]?.split('_') ?? [];
  return {
    ...wait,
    name: named('follow a guide'),
    ...effects[kind]?.(step),
    async byTouch(touch) {
      if (bot.temperament.isContrary) touchOutsideHoles(step, touch, bot);
      if (step === forcedStep()) followGuideHand(touch.finger);
      // Some effects only begin after the touch has ended.
      await Promise.resolve();
    },
  };
}

/**
 * Taps and drags outside the area that the guide leaves free. If such a touch has an effect, the
 * books show it.
 */
function touchOutsideHoles({ shapes }: GuideData, { finger }: Touch, bot: Bot): void {
  const { width, height } = stage.size;
  const places = Array.from({ length: 200 }, (_, index) => ({
    x: (((index % 10) + 0.5) * width) / 10,
    y: ((Math.floor(index / 10) + 0.5) * height) / 20,
  })).filter((point) => !shapes.some((shape) => shape && shapeContains(shape, point)));
  for (let count = 0; count < STRAY_TOUCHES; count++) {
    const [from, to] = [bot.pick(places), bot.pick(places)];
    if (!from || !to) return;
    if (count % 2) finger.drag(from, to, 0.05);
    else finger.tap(from);
  }
}

const nameAndChange = ({ name, change }: Move) => ({ name, change });

function itemAt({ shapes: [shape] }: GuideData) {
  return shape ? boardView().cellAt(boardView().toBoard(centerOf(shape)))?.grid.item : undefined;
}
