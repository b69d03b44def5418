/*
 * Holds the flow that the windows for notices share. The button asks the host for the kinds still
 * missing, the answers go into the player's record, and the subclass's hooks decide what follows.
 * Once no kind is missing, the button claims the reward, or closes the window if it was already
 * taken.
 */
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { tip } from '../../core/tips-manager';
import { parseListSetting } from '../../platform/build-settings';
import type { ByTemplate } from '../../platform/platform-base';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { type ButtonAction, PerkViewController } from '../perk-view-controller';
import type { NoticesView } from './subscribe-views';

/**
 * Kinds of notices, with the numbers of `EnWxSubscribeMessageType`. The player's record contains
 * these numbers, so they must not change.
 */
export enum SubscribeIdType {
  powerRemind = 1,
  boxRemind = 3,
  activityOpenNotice = 4,
  activityCloseNotice = 5,
}

export const subscribeData = () => PlayerManager.instance.userData.subscribeData;

function getTemplateId(kind: SubscribeIdType): string {
  const name = SubscribeIdType[kind];
  // The enum maps numbers back to names, so 3 gives `boxRemind`. Without a configured template,
  // the name itself serves as the id.
  return parseListSetting(import.meta.env?.BUILD_SDK_NOTICE_TEMPLATES).get(name) ?? name;
}

/**
 * Asks the player to accept the host's notices, and pays a reward once when they have accepted all
 * kinds.
 */
export abstract class NoticesViewController extends PerkViewController<NoticesView> {
  protected readonly propsId = '230956';
  protected readonly getType = GetType.Subscribe;
  abstract readonly kinds: readonly SubscribeIdType[];
  /** Kinds of notices to ask for first, because a host takes only a few at a time. */
  protected preferredKinds: readonly SubscribeIdType[] = [];

  get hasRewardLeft(): boolean {
    return !subscribeData().gotSubscribeReward;
  }

  /**
   * Returns a new array in the order of `kinds`, so callers may sort it without changing `kinds`.
   */
  getRemainKeys(): SubscribeIdType[] {
    return this.kinds.filter((kind) => !subscribeData().subscribeIds.includes(kind));
  }

  get buttonAction(): ButtonAction {
    if (this.getRemainKeys().length > 0)
      return { text: 'subscribe_go', run: () => this.requestNotices() };
    return this.hasRewardLeft ? this.claim : { text: 'subscribe_done', run: () => this.hideView() };
  }

  protected markRewardTaken(): void {
    subscribeData().gotSubscribeReward = true;
  }

  protected abstract onAllAccepted(): void;
  protected onAllDeclined(): void {}

  private requestNotices(): void {
    const rank = (kind: SubscribeIdType) => Number(this.preferredKinds.includes(kind));
    // Preferred kinds move to the front, and the others keep their order. With 3 preferred, [1, 3,
    // 4] becomes [3, 1, 4].
    const asked = this.getRemainKeys().sort((a, b) => rank(b) - rank(a));
    PlatformManager.instance.platform.requestSubscribe(
      asked.map(getTemplateId),
      (answers) => {
        // Must come first, because the check below reads the record that this updates. If only
        // some kinds are accepted, neither hook runs.
        this.saveAnswers(answers);
        if (this.getRemainKeys().length === 0) this.onAllAccepted();
        else if (![...answers.values()].includes(true)) this.onAllDeclined();
      },
      () => this.getRemainKeys().length > 0 && tip('perk_not_done'),
    );
  }

  private saveAnswers(answers: ByTemplate<boolean>): void {
    const data = subscribeData();
    // A kind without an answer is undefined, so it counts as neither accepted nor declined.
    const answered = (yes: boolean) =>
      this.getRemainKeys().filter((kind) => answers.get(getTemplateId(kind)) === yes);
    const declined = [...data.alwaysCancelSubscribeIds, ...answered(false)];
    // A kind can be declined again on a later request, so duplicates are dropped.
    data.alwaysCancelSubscribeIds = [...new Set(declined)];
    data.subscribeIds = [...data.subscribeIds, ...answered(true)];
    PlayerManager.sync();
    EventManager.dispatch(EventName.SUBSCRIBE_COMPLETE);
    this.refreshView();
  }
}
