/*
 * Leads the player through the pages that explain the card collection, with one button that turns
 * the page and closes the window on the last one. The current page number decides the visible
 * page, the button's text and which guide is run, so a guide is started only after the page has
 * been set. Closing the window for the first time records that the introduction has been seen.
 */
import { AudioPath } from '../../../core/audio-path';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { Label, Node, registered, tween, uiSound } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { PlatformManager } from '../../../platform/platform-manager';
import { PlayerManager } from '../../../player/player-manager';
import { BaseView, PLButton } from '../../../ui';
import { CardController } from '../../model/card-controller';

@registered('CardIntroView')
export class CardIntroView extends BaseView {
  private readonly parts = this.needs({
    pages: Node,
    page_number: Label,
    next_btn: PLButton,
    next_label: i18nLabel,
  });
  private page = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-card/introduce';
  }

  /**
   * The last page explains how to give cards away. It is left out on platforms that can't share
   * links.
   */
  private get pageCount(): number {
    const { length } = this.parts.pages.children;
    // With 4 pages and no sharing this gives 3, so the page at index 2 counts as the last one, and
    // the button closes the window there.
    return PlatformManager.instance.platform.enableShare() ? length : length - 1;
  }

  private get isLastPage(): boolean {
    return this.page === this.pageCount - 1;
  }

  protected override onInit(): void {
    this.parts.next_btn.onTouchEnd = () => {
      if (this.isLastPage) return this.close();
      uiSound.play(AudioPath.CARD_COVER_FLIP);
      this.showPage(this.page + 1);
      this.startGuide();
    };
    // A guide can't start while the previous one is still ending, so this waits for the next frame.
    this.addEventListener(EventName.GUIDE_END, () => this.delayCall(0, () => this.startGuide()));
  }

  protected override onOpen(): void {
    this.showPage(0);
  }

  /**
   * Waits for the opening animation, so that no guide starts while the window is still moving.
   */
  protected override onOpenAnimationComplete(): void {
    this.startGuide();
  }

  /**
   * Saves the flag whichever page was showing. Once it is set, later closings return early and
   * don't sync again.
   */
  protected override onClose(): void {
    const { userCardData } = CardController.instance;
    if (userCardData.hadGuide) return;
    userCardData.hadGuide = true;
    PlayerManager.sync();
  }

  /**
   * The check is needed because the delayed call after a guide's end can come when the window is
   * no longer active.
   */
  private startGuide(): void {
    if (this.isActive())
      GuideTrigger.run(this.isLastPage ? 'CardIntroCloseChecker' : 'CardIntroNextChecker');
  }

  private showPage(shown: number): void {
    const { pages, page_number, next_label } = this.parts;
    // Must be set before `isLastPage` is read below, or the button would get the text of the
    // previous page.
    this.page = shown;
    for (const [index, page] of pages.children.entries()) page.active = index === shown;
    // The page starts 40 to the right and partly transparent, then slides into place.
    Object.assign(pages, { x: 40, opacity: 90 });
    tween(pages).to(0.2, { x: 0, opacity: 255 }, { easing: 'sineOut' }).start();
    page_number.string = `${shown + 1} / ${this.pageCount}`;
    next_label.string = this.isLastPage ? 'album_understood' : 'album_next';
  }
}
