import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupName } from '../../activities/popups/popup-order';
import { isBoardViewTop } from '../../guide/conditions';
import type { GuideAim } from '../../guide/guide-data';
import type { GuideChecker } from '../../guide/ports';
import type { EventController } from './event-controller';

interface Lesson {
  /**
   * Whether the lesson can begin now, for example because the item that it explains is on the
   * board. A `GuideAim` also says where that item is.
   */
  readonly begins?: () => boolean | GuideAim;
  /**
   * Whether the lesson isn't needed, because the player has already done without help what it
   * explains.
   */
  readonly isKnown?: () => boolean;
}

/**
 * Creates the checkers that start an event's lessons on the board. A lesson waits as long as the
 * pop-up `rules`, which introduces the event, is still due. That can take minutes.
 */
export const eventLesson =
  (event: () => EventController, rules: PopupName) =>
  ({ begins = () => true, isKnown = () => false }: Lesson): GuideChecker =>
  ({ notRun }) =>
    notRun &&
    event().isActivityValid() &&
    isBoardViewTop() &&
    !isKnown() &&
    !PopupJudge.isStillDue(rules) &&
    begins();
