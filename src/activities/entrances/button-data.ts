import type { ClientActivityType, ClientButtonType } from '../../core/button-types';
import type { GameModule } from '../../core/game-enum';
import { faults } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';
import { RoomInfoProvider } from '../../rooms/model/room-info-provider';
import { RedDotType } from '../../ui/red-dot-type';
import type { Activity } from '../activity';
import { ActivityManager } from '../activity-manager';
import type { ButtonRow } from './button-config';
import {
  activityButtons,
  type ButtonDefinition,
  centerButtons,
  featureButtons,
  notificationOffer,
} from './ports';

/** Everything that an entrance button shows at one moment. */
export interface ButtonState {
  /** Name of the button's look in the content, which defines the icon, the colour and the title. */
  readonly look: string;
  readonly remoteIcon: string;
  readonly redDotType: RedDotType;
  readonly phase: 'locked' | 'soon' | 'open' | 'over';
  /** Seconds until the live event opens or closes; 0 without a countdown. */
  readonly seconds: number;
  /** The player level that unlocks the button; 0 unless the button is locked. */
  readonly playLevel: number;
  readonly breathes: boolean;
}

/**
 * One entrance button: connects its row in `ButtonConfig` with the definition that a feature has
 * provided for it.
 */
export abstract class BaseEntranceBtnData {
  private hasFailed = false;

  constructor(
    readonly id: number,
    private readonly validModule?: GameModule,
  ) {}

  abstract onClickHandle(): void;
  protected abstract readState(): ButtonState | null;

  /**
   * Returns what the button shows now, or null while it must be hidden. If the feature's code
   * throws an error, only that feature's button is missing.
   */
  state(): ButtonState | null {
    const { validModule } = this;
    if (validModule && validModule !== RoomInfoProvider.currentGameModule) return null;
    try {
      return this.readState();
    } catch (error) {
      // The state is read every second, so the log gets the error only once.
      if (!this.hasFailed) faults.report(error, `Entrance button ${this.id}`);
      this.hasFailed = true;
      return null;
    }
  }
}

export class ClientBtnData extends BaseEntranceBtnData {
  declare readonly id: ClientButtonType;

  onClickHandle(): void {
    featureButtons[this.id]?.onClickHandle();
  }

  protected readState(): ButtonState | null {
    const button = featureButtons[this.id];
    if (!button?.canShow()) return null;
    const phase = button.showOverLabel?.() ? 'over' : 'open';
    return createButtonState(button, String(this.id), phase, button.getCountDownInterval?.() ?? 0);
  }
}

/** A button that appears, counts down and disappears with the runs of a live event. */
abstract class ActivityBtnData extends BaseEntranceBtnData {
  protected abstract readonly type: pbMsg.EnActivityType;
  protected abstract get look(): string;
  protected abstract get definition(): ButtonDefinition<[Activity]> | undefined;

  protected get activity(): Activity | null {
    return ActivityManager.instance.getOnlineActivityByType(this.type);
  }

  protected readState(): ButtonState | null {
    const { definition } = this;
    const activity = definition && this.activity;
    if (!activity || !definition.canShow(activity)) return null;
    const phase = phaseOf(activity);
    const seconds =
      definition.getCountDownInterval?.(activity) ??
      (activity.intervalToOpen() || activity.intervalToClose());
    const state = createButtonState(definition, this.look, phase, seconds);
    const playLevel = definition.playLevel?.() ?? 0;
    if (PlayerManager.instance.userData.level >= playLevel) return state;
    if (phase === 'over') return null;
    return { ...state, phase: 'locked', playLevel, redDotType: RedDotType.None };
  }
}

export class ClientActivityBtnData extends ActivityBtnData {
  declare readonly id: ClientActivityType;

  constructor(
    id: ClientActivityType,
    protected readonly type: pbMsg.EnActivityType,
    validModule?: GameModule,
  ) {
    super(id, validModule);
  }

  /** Opens the live event. If it can't be played yet, also offers a notification about it. */
  onClickHandle(): void {
    const { activity } = this;
    if (!activity || this.definition?.onClickHandle(activity) === false) return;
    const isAnnounced = activity.activityName !== '' && activity.activityDesc !== '';
    if (isAnnounced && !activity.isOpenCanPlay() && ActivityManager.instance.checkLevelIsOk()) {
      notificationOffer.show(activity.isOnlineButNotOpen());
    }
  }

  protected get look(): string {
    return String(this.id);
  }
  protected get definition(): ButtonDefinition<[Activity]> | undefined {
    return activityButtons[this.id];
  }
}

export class CenterBtnData extends ActivityBtnData {
  protected readonly type: pbMsg.EnActivityType = this.id;

  onClickHandle(): void {
    const { activity } = this;
    if (activity) this.definition?.onClickHandle(activity);
  }

  protected get look(): string {
    return `center_${this.type}`;
  }
  protected get definition(): ButtonDefinition<[Activity]> | undefined {
    return centerButtons[this.type];
  }
}

export const createButtonData = (row: ButtonRow): BaseEntranceBtnData =>
  'clientButtonType' in row
    ? new ClientBtnData(row.clientButtonType, row.validModule)
    : new ClientActivityBtnData(row.clientActivityType, row.activityType, row.validModule);

function phaseOf(activity: Activity): ButtonState['phase'] {
  if (activity.isOnlineButNotOpen()) return 'soon';
  return activity.isOnlineButClose() ? 'over' : 'open';
}

const createButtonState = (
  definition: Pick<
    ButtonDefinition,
    'getIconName' | 'getRemoteIconPath' | 'redDotType' | 'needBreathAnim'
  >,
  look: string,
  phase: ButtonState['phase'],
  seconds: number,
): ButtonState => ({
  look: definition.getIconName?.() || look,
  remoteIcon: definition.getRemoteIconPath?.() ?? '',
  // Before a live event opens, there is nothing to claim.
  redDotType: phase === 'soon' ? RedDotType.None : (definition.redDotType ?? RedDotType.None),
  breathes: definition.needBreathAnim ?? false,
  phase,
  seconds: Math.max(seconds, 0),
  playLevel: 0,
});
