import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { whileWaiting } from '../../player/while-waiting';
import { AnswerViewController, BaseViewController } from '../../ui';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { loadGroupArt } from '../face/hold-picture';
import { CardController } from '../model/card-controller';
import type { CardGroupData } from '../model/card-group-data';
import type { CardMatchData } from '../model/card-match-data';
import type { CardCollectRewardView } from './views/card-collect-reward-view';
import type { CardGiftView } from './views/card-gift-view';
import type { CardGroupHistoryView } from './views/card-group-history-view';
import type { CardHistoryView } from './views/card-history-view';
import type { CardIntroView } from './views/card-intro-view';
import type { CardIntroduceView } from './views/card-introduce-view';
import type { ChangeListView } from './views/change-list-view';
import type { GiveCardView } from './views/give-card-view';
import type { GroupDetailView } from './views/group-detail-view';

function groupsInSameAlbum(group: CardGroupData): readonly CardGroupData[] {
  const cards = CardController.instance;
  return cards.sortGroupDatas(
    group.isMainGroup() ? cards.getMainGroupDatas() : cards.getMatchOrMainGroupDatas(group.matchId),
  );
}

/** One group as a page, with arrows to its neighbours. */
@registered('GroupDetailViewController')
export class GroupDetailViewController extends BaseViewController<GroupDetailView> {
  override readonly sounds = [AudioPath.CARD_COVER_FLIP];

  /**
   * `groupDatas`: the list that the player sees. Resolves with whether it has opened, and soon: a
   * guide may be waiting for it.
   */
  showGroup(group: CardGroupData, groupDatas = groupsInSameAlbum(group)): Promise<boolean> {
    return this.showSoon({ groupDatas, index: groupDatas.indexOf(group) });
  }
}

/** Celebrates a complete group, and pays its reward. */
@registered('CardCollectRewardViewController')
export class CardCollectRewardViewController extends BaseViewController<CardCollectRewardView> {
  override readonly sounds = [AudioPath.WILD_CARD_SHOW, AudioPath.WILD_CARD_CLAIM];

  /** If it does not open, the reward can be taken in the album. */
  async celebrateGroup(group: CardGroupData): Promise<void> {
    // A chest came over another group's: what else is complete follows the claim of that one.
    if (this.isViewVisible) return;
    this.loadAhead();
    const pictures = await whileWaiting(loadGroupArt({ groupId: group.id }));
    await this.showSoon(group);
    pictures.release();
  }
}

/** What an album is about; for a past season, its settlement. */
@registered('CardIntroduceViewController')
export class CardIntroduceViewController extends AnswerViewController<
  CardIntroduceView,
  'stay' | 'collect'
> {
  protected override readonly isPrompt = true;

  /** Resolves when it is gone, with whether the player has seen it and stays in the album. */
  async introduce(album: CardIntroduceView['param']): Promise<boolean> {
    const choice = await this.ask(album, 'stay');
    if (choice === 'collect') Entry.require(TabBarManager).jumpToMainBoard();
    return choice === 'stay';
  }
}

/** How collecting goes, in three pages. */
@registered('CardIntroViewController')
export class CardIntroViewController extends BaseViewController<CardIntroView> {
  override readonly sounds = [AudioPath.CARD_COVER_FLIP];
}

/** One card large, and the way to give a spare copy. */
@registered('GiveCardViewController')
export class GiveCardViewController extends BaseViewController<GiveCardView> {}

/** The cards given and received. */
@registered('ChangeListViewController')
export class ChangeListViewController extends BaseViewController<ChangeListView> {
  /** Meanwhile a friend may have opened a link. */
  override onAppEnterForeground(): void {
    if (this.isViewVisible) void this.loadedView?.refresh();
  }
}

@registered('CardHistoryViewController')
export class CardHistoryViewController extends BaseViewController<CardHistoryView> {
  get historyMatchDatas(): CardMatchData[] {
    return Entry.require(CardController).getHistoryDatas();
  }

  /** Opens at once with what the record has; what else the server has follows. */
  async showViewWithRequestData(): Promise<void> {
    this.showView();
    const hasNews = await CardController.instance.requestHistory();
    // A view that is still loading will show them all.
    if (hasNews && this.view?.isValid()) this.view.addSeasons();
  }
}

/** The groups of one past season. */
@registered('CardGroupHistoryViewController')
export class CardGroupHistoryViewController extends BaseViewController<CardGroupHistoryView> {}

/** Packs of card boxes. */
@registered('CardGiftViewController')
export class CardGiftViewController extends BaseViewController<CardGiftView> {}
