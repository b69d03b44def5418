import { goToMainBoard } from '../../activities/pages';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { entranceToShow } from '../../tasks/ports';
import { BaseViewController } from '../../ui';
import type { PassCard } from '../model/pass-card';
import { passOf } from '../model/pass-card-controller';
import { type PassName, passNames, passSettings } from '../model/pass-settings';
import { PassCardUnlockViewController, PassRuleViewController } from './dialog-controllers';
import type { PassCardView } from './pass-card-view';
import { passWindowOptions } from './ports';

const levelSounds = [
  AudioPath.PB_PROGRESS,
  AudioPath.PB_CROSSING,
  AudioPath.PB_LEVEL_UP,
  AudioPath.PB_GET_BLINK,
];
const climbSounds = [
  AudioPath.PB_CAT_FLY,
  AudioPath.PB_BACK_MOVE,
  AudioPath.PB_GET_BLINK,
  AudioPath.PB_CAT_GET,
];

/**
 * The window of one pass. `showView(true)` opens it without a tap, and celebrates the level that the
 * player has just reached.
 */
export abstract class BasePassCardViewController extends BaseViewController<PassCardView> {
  abstract readonly passName: PassName;
  /** Whether a level-up opened the window, rather than a tap by the player. */
  isPopped = false;

  get pass(): PassCard {
    return passOf(this.passName);
  }

  override showView(isPopped = false, callback?: (controller: this, ok: boolean) => void): void {
    this.open(isPopped, isPopped, callback);
  }

  /** Opens the window because the player has tapped, and celebrates the new level. */
  showNewLevel(): void {
    this.open(false, true);
  }

  /** Leads the player to the place where the points of this pass are earned. */
  openPlaceToEarnPoints(): void {
    const { boards, openPlaceToEarnPoints: collect = () => goToMainBoard(boards) } =
      passWindowOptions[this.passName] ?? {};
    entranceToShow.event = passSettings[this.passName].activityType;
    collect();
  }

  private open(
    isPopped: boolean,
    celebrates: boolean,
    callback?: (controller: this, ok: boolean) => void,
  ): void {
    this.isPopped = isPopped;
    if (this.pass.passCardData) super.showView(celebrates, callback);
    else callback?.(this, false);
  }

  /**
   * Closes the window again if the run has ended while the window was loading, for example because
   * the phone slept.
   */
  override viewDidAppear(): void {
    if (!this.pass.passCardData) this.hideView();
  }

  override viewWillDisappear(): void {
    Entry.require(PassCardUnlockViewController).hideView();
    Entry.require(PassRuleViewController).hideView();
  }
}

/**
 * Names of the views of those passes whose live events have windows of their own. These views
 * extend `PassCardView`, and show a figure that climbs to the new level.
 */
const ownViews: Partial<Record<PassName, string>> = {
  balloon: 'BalloonPassCardView',
  workshop: 'SpritePassCardView',
};

function createController(passName: PassName): new () => BasePassCardViewController {
  class Controller extends BasePassCardViewController {
    readonly passName = passName;
    override readonly sounds = passName in ownViews ? climbSounds : levelSounds;

    override get viewName(): string {
      return ownViews[passName] ?? 'PassCardView';
    }
  }
  registered(`${passSettings[passName].controller}ViewController`)(Controller);
  return Controller;
}

export const passViewControllers = Object.fromEntries(
  passNames.map((name) => [name, createController(name)]),
) as Readonly<Record<PassName, new () => BasePassCardViewController>>;

export const passWindowOf = (name: PassName): BasePassCardViewController =>
  Entry.require(passViewControllers[name]);
