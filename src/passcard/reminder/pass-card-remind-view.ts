/*
 * Offers a pass's missing paid tracks again and shows what they would unlock. Opening the window
 * fixes the offer and the run; from then on the pay button buys that offer, and a purchase of the
 * same pass closes the window and shows the rewards. Closing by hand first goes through the
 * question of `PassCardSureViewController`. The pass itself is looked up by name whenever it is
 * needed, so only the offer and the run id are kept as state.
 */
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, Prefab, registered } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { FunctionsUtils } from '../../player/functions-utils';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { BaseView, PLButton } from '../../ui';
import { INK } from '../../ui/reward/reward-define';
import { replaceRewardTiles } from '../../ui/reward/reward-tile';
import type { PassCard } from '../model/pass-card';
import { passOf } from '../model/pass-card-controller';
import {
  type Offer,
  offerNameKeys,
  PASS_WINDOW_FOLDER,
  PassReward,
  reportedOfferNumber,
} from '../model/pass-define';
import type { PassName } from '../model/pass-settings';
import { passHooks } from '../model/ports';
import { showSkin } from '../window/skin';
import { PassCardSureViewController } from './remind-view-controllers';
import { markReminded, missingOffer } from './reminders';

/**
 * The pop-up reminder passes only the name, so the offer is worked out when the window opens.
 */
export interface PassProposal {
  readonly name: PassName;
  /**
   * The track that the player has tapped. Without it, the window offers all tracks that the player
   * lacks.
   */
  readonly offer?: Offer;
}

/**
 * Offers paid tracks that the player lacks, and shows all rewards that they would unlock at once.
 */
@registered('PassCardRemindView')
export class PassCardRemindView extends BaseView<PassProposal> {
  private readonly parts = this.needs({
    skin: Node,
    reached: Label,
    remindText: Label,
    rewards: Node,
    payButton: PLButton,
    priceLabel: Label,
    closeButton: PLButton,
    reward_tile: Prefab,
  });
  /**
   * Set again on each opening, before the pay button or the reports read it.
   */
  private offer: Offer = PassReward.Double;
  /**
   * The run whose rewards are shown. The next run can begin while the phone sleeps, and then the
   * window closes.
   */
  private runId = '';

  private get pass(): PassCard {
    return passOf(this.param.name);
  }

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected override onInit(): void {
    // Reads `offer` at the moment of the tap, so this handler, set once, fits whichever offer was
    // opened last.
    this.parts.payButton.onTouchEnd = () => void this.pass.buyPassCard(this.offer);
    this.parts.closeButton.onTouchEnd = () => void this.askBeforeClosing();
    this.scope.add(passHooks.isWatched, (name) => this.isShowing(name));
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, this.closeAndClaimRewards);
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => {
      // A status change within the same run leaves the window open; only a different run id makes
      // the shown rewards outdated.
      if (this.pass.runId !== this.runId) this.close();
    });
  }

  protected override onOpen({ name, offer: chosen }: PassProposal): void {
    const { parts, pass } = this;
    // A tapped track wins over the missing ones. For example, a player who has only the middle
    // track is offered the high one, and a player with neither gets `Double`. The controller's
    // `showView` works out the offer in the same way and refuses to open if there is none, so the
    // last fallback mainly satisfies the type.
    const offer = chosen ?? missingOffer(pass) ?? PassReward.Double;
    this.offer = offer;
    this.runId = pass.runId;
    // Restarts the reminder interval however the window was opened. With 3600 seconds between
    // reminders, an opening at time 10000 keeps the next one from being due before 13600.
    markReminded(name);
    showSkin(this, parts.skin, name);
    parts.reached.string = i18nManager.getLabel('pass_reached', [pass.level]);
    parts.remindText.string = i18nManager.getLabel('pass_remind', [
      i18nManager.getLabel(offerNameKeys[offer]),
    ]);
    parts.priceLabel.string = formatPrice(pass.priceOf(offer) ?? 0);
    replaceRewardTiles(
      parts.rewards,
      parts.reward_tile,
      mergeRewardsForDisplay(pass.rewardsUnlockedBy(offer)),
      {
        nameColor: INK,
      },
    );
    pass.trackPbEvent('bp_over_open', { open_type: reportedOfferNumber(offer) });
  }

  /**
   * The name alone isn't enough, because it doesn't tell whether the window is on screen;
   * visibility alone isn't enough either, because all passes share this window.
   */
  private isShowing(name: PassName): boolean {
    return name === this.param.name && this.viewController.isViewVisible;
  }

  private closeAndClaimRewards(boughtOffer: Offer, name: PassName): void {
    if (!this.isShowing(name)) return;
    const { pass } = this;
    // `open_type` is the offer that the window made and `bp_type` is what was bought. They are
    // reported separately because the event carries its own offer.
    pass.trackPbEvent('bp_over_effect', {
      open_type: reportedOfferNumber(this.offer),
      current_item_num: pass.passCardValue,
      bp_level: pass.level,
      bp_type: reportedOfferNumber(boughtOffer),
    });
    this.close();
    FunctionsUtils.showFullScreenRewardViewWithPbData(pass.getAllRewards());
  }

  private async askBeforeClosing(): Promise<void> {
    const question = Entry.require(PassCardSureViewController);
    // Ignores further taps while the question is open, so only one answer is awaited at a time.
    if (question.isViewVisible) return;
    // The reminder closes unless the player chooses to stay, so it also closes if the question was
    // closed or couldn't be loaded.
    if ((await question.ask()) !== 'stay') this.close();
  }
}
