import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { AnswerViewController, BaseViewController } from '../../ui';
import type { CardData } from '../model/card-data';
import type { CardAnimationView } from './views/card-animation-view';
import type { CardDivinationRewardView } from './views/card-divination-reward-view';
import type { CardDivinationRuleView } from './views/card-divination-rule-view';
import type { CardDivinationView } from './views/card-divination-view';
import type { CardSelectView } from './views/card-select-view';
import type { MatSelectView } from './views/mat-select-view';
import type { MergeRecordView } from './views/merge-record-view';
import type { MergeResult } from './wish-merge';

/** The curtain that hides the change between the album and the wish merge. */
@registered('CardAnimationViewController')
export class CardAnimationViewController extends BaseViewController<CardAnimationView> {
  override readonly sounds = [AudioPath.MASK_IN_AND_OUT];

  /**
   * Closes the curtain over the screen, and then calls `onCovered`. Does nothing if the curtain is
   * already in use or can't be loaded soon.
   */
  async openCurtainAnimation(onCovered: () => void): Promise<void> {
    if (!this.isViewVisible && (await this.showWithTimeout(undefined))) onCovered();
  }

  /** Opens the curtain again, so that the screen is visible, and then calls `onUncovered`. */
  closeCurtainAnimation(onUncovered?: () => void): void {
    void this.view?.openCurtain().then(() => this.hideView(onUncovered));
  }
}

const curtain = () => Entry.require(CardAnimationViewController);

/**
 * The window of the wish merge: cards are merged into a new one, which may be the card that the
 * player wishes for.
 */
@registered('CardDivinationViewController')
export class CardDivinationViewController extends BaseViewController<CardDivinationView> {
  override readonly sounds = [
    AudioPath.FLY_DOWN,
    AudioPath.FLIP,
    AudioPath.SHAKE,
    AudioPath.FLY_INTO,
    AudioPath.MERGE,
    AudioPath.RECEIVE,
  ];

  /**
   * Opens the window behind the curtain. The curtain stays loaded, so that the way back starts
   * without a delay.
   */
  openBehindCurtain(): void {
    // Loads the window's files now, so that the curtain doesn't have to wait for them.
    this.preloadView();
    void curtain().openCurtainAnimation(async () => {
      await this.showWithTimeout(undefined);
      curtain().closeCurtainAnimation();
    });
  }

  closeBehindCurtain(): void {
    void curtain().openCurtainAnimation(() =>
      this.hideView(() => curtain().closeCurtainAnimation(() => curtain().destroyView())),
    );
  }
}

@registered('CardSelectViewController')
export class CardSelectViewController extends AnswerViewController<CardSelectView, CardData> {
  protected override readonly isPrompt = true;
  /**
   * The id of the card that the player wishes for, or an empty string. It isn't saved. It lasts
   * until the wish comes true or its season ends.
   */
  localWishCard = '';

  /** Asks the player which card they wish for. Returns undefined if they choose none. */
  trySelectTargetCard(): Promise<CardData | undefined> {
    return this.ask(undefined);
  }
}

@registered('MatSelectViewController')
export class MatSelectViewController extends AnswerViewController<
  MatSelectView,
  readonly CardData[]
> {
  protected override readonly isPrompt = true;

  /**
   * Asks the player to choose the materials. Returns an empty list if the player closes the picker,
   * which removes all materials from the merge table. Returns undefined if the picker couldn't
   * open.
   */
  trySelectMatCard(materials: readonly CardData[]): Promise<readonly CardData[] | undefined> {
    return this.ask(materials, []);
  }
}

@registered('CardDivinationRewardViewController')
export class CardDivinationRewardViewController extends AnswerViewController<
  CardDivinationRewardView,
  true
> {
  protected override readonly isPrompt = true;

  /**
   * Shows the new card. If the window takes too long to load, a short message names the card
   * instead. That is enough, because the card is already in the album.
   */
  async popUpReward(result: MergeResult): Promise<void> {
    const wasShown = await this.ask(result, true);
    if (!wasShown) tip('wish_result_note', [i18nManager.getLabel(result.card.name)]);
  }
}

@registered('CardDivinationRuleViewController')
export class CardDivinationRuleViewController extends BaseViewController<CardDivinationRuleView> {}

@registered('MergeRecordViewController')
export class MergeRecordViewController extends BaseViewController<MergeRecordView> {}
