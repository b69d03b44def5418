import type { Activity } from '../../activities/activity';
import {
  canEnterOrExplain,
  canShowEventButtons,
  requiredEventLevel,
} from '../../activities/entrances/enter-activity';
import type { ButtonDefinition } from '../../activities/entrances/ports';
import { BoardType } from '../../board/model/game-board-define';
import type { EntranceName, StripViewKind } from '../../tasks/ports';
import type { StripView } from '../../tasks/strip/strip-view';
import { RedDotType } from '../../ui/red-dot-type';
import { passOf } from '../model/pass-card-controller';
import { type PassName, passSettings } from '../model/pass-settings';
import { passWindowOf } from '../window/pass-card-view-controller';

type EventButton = ButtonDefinition<[activity: Activity]>;

/**
 * Returns the card of a pass for the order strips of `boards`: `scope.add(strip.entrances,
 * passEntrance(…))`.
 */
export const passEntrance = (
  name: PassName & EntranceName,
  ...boards: BoardType[]
): StripViewKind => ({
  name,
  event: passSettings[name].activityType,
  prefab: `remote/-passCard/entrance/${name}`,
  isValid: (shown) => boards.includes(shown) && passOf(name).isOpenToPlayer,
  async load(): Promise<new () => StripView> {
    const { PassEntranceView } = await import('./pass-strip-card');
    return class extends PassEntranceView {
      protected readonly pass = passOf(name);
      override readonly belongsToBoard = !boards.includes(BoardType.MAIN);
    };
  },
});

/**
 * Returns the button of a pass in the right column of the main screen, for `activityButtons`.
 * `level` is the player level that the event requires.
 */
export const passButton = (name: PassName, level = requiredEventLevel): EventButton => ({
  canShow: canShowEventButtons,
  playLevel: level,
  onClickHandle(activity) {
    if (canEnterOrExplain(activity, level())) passWindowOf(name).showView();
  },
  redDotType: RedDotType[passSettings[name].redDot],
});

/**
 * Returns the same button, but a tap on it doesn't offer the player a notification about the run's
 * start or end.
 */
export const withoutNotificationOffer = (button: EventButton): EventButton => ({
  ...button,
  onClickHandle(activity) {
    button.onClickHandle(activity);
    // Returning `false` keeps the entrance button from offering a notification.
    return false;
  },
});
