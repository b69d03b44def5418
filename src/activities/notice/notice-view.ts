/*
 * Shows a list of notices as pages that turn in a circle. Opening, turning and claiming all end in
 * turnTo, which redraws the whole page, so that text, page number and buttons agree. The list is
 * the one passed on opening, but whether a gift is unclaimed is read anew on each redraw.
 */
import { fadeInNewContent, Label, Node, Prefab, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { LetterView } from '../mail/letter-view';
import type { NoticeData } from './notice';
import { NoticeBoard } from './notice-board';

/** The window that shows the notices, one on each page. */
@registered('NoticeView')
export class NoticeView extends BaseView<readonly NoticeData[]> {
  private readonly parts = this.needs({
    banner: Node,
    letter: Node,
    page: Label,
    previous_btn: PLButton,
    following_btn: PLButton,
    reward_btn: PLButton,
    ok_btn: PLButton,
    prop_view: Prefab,
  });
  private readonly letter = this.addChildView(new LetterView(() => this.parts.prop_view));
  private page = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-views/notice';
  }

  protected override onInit(): void {
    const { banner, letter, previous_btn, following_btn, reward_btn, ok_btn } = this.parts;
    this.letter.bindNode(letter);
    previous_btn.onTouchEnd = () => this.turnTo(this.page - 1);
    following_btn.onTouchEnd = () => this.turnTo(this.page + 1);
    reward_btn.onTouchEnd = () => void this.claimGift();
    ok_btn.onTouchEnd = () => this.close();
    startGreeting(banner);
  }

  protected override onOpen(notices: readonly NoticeData[]): void {
    const firstGift = notices.findIndex(({ hasUnclaimedGift }) => hasUnclaimedGift);
    // Starts at the first notice with a gift. If there is none, findIndex gives -1 and the first
    // page is shown.
    this.turnTo(Math.max(firstGift, 0));
  }

  private get notice(): NoticeData {
    // turnTo keeps the page within the list, which the cast relies on.
    return this.param[this.page] as NoticeData;
  }

  private async claimGift(): Promise<void> {
    await NoticeBoard.instance.claimGift(this.notice);
    // The window may have closed during the request. Turning to the current page swaps the buttons
    // without a fade.
    if (this.isValid()) this.turnTo(this.page);
  }

  private turnTo(page: number): void {
    const { parts } = this;
    const { length } = this.param;
    // The length is added because % keeps the sign in JavaScript. With three notices, page -1
    // becomes 2 and page 3 becomes 0.
    const next = (page + length) % length;
    if (next !== this.page) fadeInNewContent(parts.letter);
    // Must be set before this.notice is read below, which looks up the notice by this page.
    this.page = next;
    const { titleText, contentText, rewards, hasUnclaimedGift } = this.notice;
    this.letter.showLetter({ title: titleText, content: contentText, rewards }, !hasUnclaimedGift);
    parts.page.string = `${this.page + 1}/${length}`;
    for (const { node } of [parts.page, parts.previous_btn, parts.following_btn]) {
      node.active = length > 1;
    }
    // Exactly one of the two buttons is visible, so a notice with an unclaimed gift offers the
    // claim in place of OK.
    parts.reward_btn.node.active = hasUnclaimedGift;
    parts.ok_btn.node.active = !hasUnclaimedGift;
  }
}
