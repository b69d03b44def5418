import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { AnswerViewController, BaseViewController } from '../../ui';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { loadGroupArt } from '../face/load-group-art';
import { CardController } from '../model/card-controller';
import type { CardGroupData } from '../model/card-group-data';
import type { CardMatchData } from '../model/card-match-data';
import type { CardCollectRewardView } from './views/card-collect-reward-view';
import type { CardGiftView } from './views/card-gift-view';
import type { CardGroupHistoryView } from './views/card-group-history-view';
import type { CardHistoryView } from './views/card-history-view';
import type { CardIntroView } from './views/card-intro-view';
import type { Album, CardIntroduceView } from './views/card-introduce-view';
import type { ChangeListView } from './views/change-list-view';
import type { GiveCardView } from './views/give-card-view';
import type { GroupDetailView } from './views/group-detail-view';

function groupsInSameAlbum(group: CardGroupData): readonly CardGroupData[] {
  const cards = CardController.instance;
  return cards.sortGroupDatas(
    group.isMainGroup() ? cards.getMainGroupDatas() : cards.getMatchOrMainGroupDatas(group.matchId),
  );
}

/** Shows the cards of one group, with arrows to the neighbouring groups. */
@registered('GroupDetailViewController')
export class GroupDetailViewController extends BaseViewController<GroupDetailView> {
  override readonly sounds = [AudioPath.CARD_COVER_FLIP];

  /**
   * Opens the page of a group. The page's arrows lead to the other groups in `groupDatas`. Returns
   * whether the page has opened. The wait for it has a timeout, because a guide may be waiting.
   */
  showGroup(group: CardGroupData, groupDatas = groupsInSameAlbum(group)): Promise<boolean> {
    return this.showWithTimeout({ groupDatas, index: groupDatas.indexOf(group) });
  }
}

/** Celebrates a complete group and pays its reward. */
@registered('CardCollectRewardViewController')
export class CardCollectRewardViewController extends BaseViewController<CardCollectRewardView> {
  override readonly sounds = [AudioPath.WILD_CARD_SHOW, AudioPath.WILD_CARD_CLAIM];

  /**
   * Opens the window that celebrates a complete group and pays its reward. If the window can't
   * open, the player can still claim the reward in the album.
   */
  async openRewardWindow(group: CardGroupData): Promise<void> {
    // Nothing to do while another group is being celebrated: after its reward was claimed, all
    // other complete groups follow.
    if (this.isViewVisible) return;
    this.preloadView();
    const pictures = await withWaitingScreen(loadGroupArt({ groupId: group.id }));
    await this.showWithTimeout(group);
    pictures.release();
  }
}

/** Introduces an album. For a past season, it shows the result and settles the season. */
@registered('CardIntroduceViewController')
export class CardIntroduceViewController extends AnswerViewController<
  CardIntroduceView,
  'stays' | 'leaves'
> {
  protected override readonly isPrompt = true;

  /**
   * Resolves when the window has closed, or with undefined if it couldn't open. A player who wants
   * to collect cards leaves the album for the main board.
   */
  async introduceAlbum(album: Album): Promise<'stays' | 'leaves' | undefined> {
    const choice = await this.ask(album, 'stays');
    if (choice === 'leaves') Entry.require(TabBarManager).jumpToMainBoard();
    return choice;
  }
}

/** Explains in three pages how to collect cards. */
@registered('CardIntroViewController')
export class CardIntroViewController extends BaseViewController<CardIntroView> {
  override readonly sounds = [AudioPath.CARD_COVER_FLIP];
}

/** Shows one card enlarged. The player can give away a spare copy of it here. */
@registered('GiveCardViewController')
export class GiveCardViewController extends BaseViewController<GiveCardView> {
  override viewWillDisappear(): void {
    this.loadedView?.returnCardToPlace();
  }
}

/** Lists the cards that the player has given away and received. */
@registered('ChangeListViewController')
export class ChangeListViewController extends BaseViewController<ChangeListView> {
  /**
   * While the game was in the background, a friend may have accepted a gift, so the list is loaded
   * again.
   */
  override onAppEnterForeground(): void {
    if (this.isViewVisible) void this.loadedView?.reloadGiftRecords();
  }
}

@registered('CardHistoryViewController')
export class CardHistoryViewController extends BaseViewController<CardHistoryView> {
  /** The past seasons that the player took part in. */
  get historyMatchDatas(): CardMatchData[] {
    return Entry.require(CardController).getHistoryDatas();
  }

  /**
   * Opens the window at once with the seasons in the record. Seasons that only the server knows are
   * added later.
   */
  async showViewWithRequestData(): Promise<void> {
    this.showView();
    const added = await CardController.instance.addMissingPastSeasons();
    // If the view is still loading, it will show all seasons anyway.
    if (added > 0 && this.view?.isValid()) this.view.addSeasons();
  }
}

/** Shows the groups of one past season. */
@registered('CardGroupHistoryViewController')
export class CardGroupHistoryViewController extends BaseViewController<CardGroupHistoryView> {}

/** Sells packs of card boxes. */
@registered('CardGiftViewController')
export class CardGiftViewController extends BaseViewController<CardGiftView> {}
