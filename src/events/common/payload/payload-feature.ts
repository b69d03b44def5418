import { BoardType } from '../../../board/model/game-board-define';
import { Entry } from '../../../core/entry';
import type { Scope } from '../../../core/port';
import { startHooks } from '../../../core/ports';
import { aimAtCells, findCellWhereItem, isMainBoardTop } from '../../../guide/conditions';
import { GuideManager } from '../../../guide/guide-manager';
import { guideCheckers } from '../../../guide/ports';
import { passEntrance } from '../../../passcard/entrance/pass-entrance';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { strip } from '../../../tasks/ports';
import { eventLesson } from '../event-lesson';
import type { PayloadEventController } from './payload-event-controller';

type PayloadPass = 'balloon' | 'butterfly';

/** The first word in the names of an event's three guide checkers. */
export type GuidePrefix = 'Balloon' | 'ButterFly';

/**
 * The boards where the event's card appears in the row of order cards. In the kitchen, merges earn
 * no event points, but the card is shown there, too.
 */
const stripBoards = [BoardType.MAIN, BoardType.CUP, BoardType.CHEF];

/**
 * Adds the event's card to the rows of order cards, and the guides about the first event points on
 * an item, the first collected points and the first binge.
 */
export function installPayloadCardAndGuides(
  scope: Scope,
  type: new () => PayloadEventController,
  { pass, guides, entrance }: { pass: PayloadPass; guides: GuidePrefix; entrance: string },
): void {
  const event = () => Entry.require(type);
  const lesson = eventLesson(event, `${guides}RuleViewTask`);
  const carrier = () =>
    findCellWhereItem((item) => event().carriers.carriedFormOf(item) !== undefined);
  const hasCollected = () =>
    passOf(pass).passCardValue > 0 ||
    GuideManager.instance.isGuideCheckerExecuted(`${guides}CollectChecker`);
  const checkers = {
    Appear: lesson({ isKnown: hasCollected, begins: () => aimAtCells(carrier()) }),
    Collect: lesson({ isKnown: () => !passOf(pass).firstOpen, begins: isMainBoardTop }),
    Binge: lesson({}),
  };
  for (const [moment, checker] of Object.entries(checkers)) {
    scope.provide(guideCheckers, { [`${guides}${moment}Checker`]: checker });
  }
  scope.add(strip.entrances, { ...passEntrance(pass, ...stripBoards), prefab: entrance });
  const bundles = ['board', 'entrance', 'audio'].map((name) => `remote/-${pass}/${name}`);
  scope.add(startHooks.preloadBundles, () => (event().isActivityOnline ? bundles : []));
}
