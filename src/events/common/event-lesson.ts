import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupName } from '../../activities/popups/popup-order';
import { isBoardViewTop } from '../../guide/conditions';
import type { GuideAim } from '../../guide/guide-data';
import type { GuideChecker } from '../../guide/ports';
import type { EventController } from './event-controller';

interface Lesson {
  /** What it is about is there. An aim says where. */
  readonly begins?: () => boolean | GuideAim;
  /** Meanwhile the player has done alone what it shows. */
  readonly isKnown?: () => boolean;
}

/**
 * For the lessons that an event gives at the board. They come after the window that tells of the event,
 * which may have to wait for minutes while the player plays on.
 */
export const eventLesson =
  (event: () => EventController, rules: PopupName) =>
  ({ begins = () => true, isKnown = () => false }: Lesson): GuideChecker =>
  ({ notRun }) =>
    notRun &&
    event().isActivityValid() &&
    isBoardViewTop() &&
    !isKnown() &&
    !PopupJudge.isToCome(rules) &&
    begins();
