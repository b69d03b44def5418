import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { registered, tween } from '../../../engine';
import { GuideManager } from '../../../guide/guide-manager';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { BaseView } from '../../../ui';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { CupData } from '../cup-data';
import { startOrResumeCup } from '../cup-entrances';
import { CupIntroViewController } from '../cup-windows';
import { userCups } from '../user-cup-data-model';
import { CupCard } from './cup-card';

const guides = ['CupIntroChecker', 'CupUnlockChecker', 'CupStartChecker'] as const;

/** The list of all cups, each with its room, its trophy and a button to enter it. */
@registered('CupListView')
export class CupListView extends BaseView {
  private readonly cards: CupCard[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-cup/cuplist';
  }

  cardOf({ cupId }: CupData): CupCard | undefined {
    return this.cards.find((card) => card.cupId === cupId);
  }

  protected override onInit(): void {
    for (const { cupId } of userCups().cups) {
      const node = this.getNodeWithName(`card_${cupId}`);
      if (!node) continue;
      const card = new CupCard(cupId, {
        enter: () => void startOrResumeCup(cupId, TabStage.Board),
        explain: () => Entry.require(CupIntroViewController).showView({ cupId }),
      });
      this.addChildView(card).bindNode(node);
      this.cards.push(card);
    }
    this.eachSecond(() => this.isActive() && this.refresh());
    // Waits until the guide has ended completely, because no other guide can start before that.
    this.addEventListener(EventName.GUIDE_END, () => this.delayCall(0, () => this.startDueGuide()));
  }

  protected override onOpen(): void {
    // The player has found the cup list, so the guide that leads here is no longer needed.
    GuideManager.instance.finishGuide('ClickCupTabChecker');
    this.refresh();
    for (const [index, card] of this.cards.entries()) {
      tween(card.node.setScale(0.9))
        .delay(0.06 * index)
        .to(0.3, { scale: 1 }, { easing: 'backOut' })
        .call(() => card.wiggleTrophy())
        .start();
    }
  }

  protected override onOpenAnimationComplete(): void {
    this.startDueGuide();
  }

  private startDueGuide(): void {
    if (this.isActive() && this.isOnlyWindow) guides.some((checker) => GuideTrigger.run(checker));
  }

  private refresh(): void {
    for (const card of this.cards) card.refresh();
  }
}
