import type { Activity } from '../../activities/activity';
import {
  checkCanEnter,
  eventLevel,
  hasEventButtons,
} from '../../activities/entrances/enter-activity';
import type { ButtonRules } from '../../activities/entrances/ports';
import { BoardType } from '../../board/model/game-board-define';
import type { StripViewKind } from '../../tasks/ports';
import { RedDotType } from '../../ui/red-dot-type';
import { passOf } from '../model/pass-card-controller';
import { type PassName, passSettings } from '../model/pass-settings';
import { passWindowOf } from '../window/pass-card-view-controller';

/** The card of a pass in the strips of these boards: `scope.add(strip.entrances, passEntrance(…))`. */
export const passEntrance = (name: PassName, ...boards: BoardType[]): StripViewKind => ({
  event: passSettings[name].activityType,
  prefab: `remote/-passCard/entrance/${name}`,
  isValid: (shown) => boards.includes(shown) && passOf(name).isValid,
  async load() {
    const { PassEntranceView } = await import('./pass-strip-card');
    return class extends PassEntranceView {
      protected readonly pass = passOf(name);
      override readonly belongsToBoard = !boards.includes(BoardType.MAIN);
    };
  },
});

/** The button of a pass in the right column, for `activityButtons`. Some events have their own level. */
export const passButton = (
  name: PassName,
  level = eventLevel,
): ButtonRules<[activity: Activity]> => ({
  canShow: hasEventButtons,
  playLevel: level,
  onClickHandle(activity) {
    if (checkCanEnter(activity, level())) passWindowOf(name).showView();
  },
  redDotType: RedDotType[passSettings[name].redDot],
});

/** The same button, after whose tap the host's notice of the run's opening or end is not offered. */
export const withoutNoticeOffer = (rules: ButtonRules<[Activity]>): ButtonRules<[Activity]> => ({
  ...rules,
  onClickHandle(activity) {
    rules.onClickHandle(activity);
    return false;
  },
});
