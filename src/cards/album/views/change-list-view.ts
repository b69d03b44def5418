import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { fade, Node, Prefab, registered, ToggleGroup } from '../../../engine';
import { askServer } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { BaseView, PLButton, PLTableView } from '../../../ui';
import { createTableFiller } from '../../../ui/row-table';
import { QUICK_REPLY_SECONDS } from '../../../ui/slow-load';
import { CardController } from '../../model/card-controller';
import { getInventoryCards } from '../../wish/materials';
import { GiveCardViewController } from '../album-windows';
import { ChangeCell } from './change-cell';

const { JIGSAW_EXCHANGE_GIVE, JIGSAW_EXCHANGE_RECEIVE } = pbMsg.EnJigsawExchangeType;
const ROW_HEIGHT = 196;

/**
 * Returns the spare cards that the player can give away. Cards of a past season can't be given,
 * even if the season isn't settled yet.
 */
const cardsToGive = () =>
  getInventoryCards().filter(({ id }) => CardController.instance.isNowMatchByCardId(id));

@registered('ChangeListView')
export class ChangeListView extends BaseView {
  private readonly parts = this.needs({
    tabs: ToggleGroup,
    list: PLTableView,
    empty: Node,
    empty_note: i18nLabel,
    retry_btn: PLButton,
    begin_btn: PLButton,
    spare_note: Node,
    change_cell: Prefab,
  });
  private showRows!: (records: readonly pbMsg.CardExchangeRecord[]) => void;
  private records: readonly pbMsg.CardExchangeRecord[] = [];
  private isLoading = false;
  /** Counts the requests, so that only the reply to the latest one is shown. */
  private requests = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-card/exchange';
  }

  protected override onInit(): void {
    const { tabs, list, change_cell, retry_btn, begin_btn } = this.parts;
    this.showRows = createTableFiller<pbMsg.CardExchangeRecord>(
      list,
      change_cell,
      ROW_HEIGHT,
      (row) => {
        const cell = this.addChildView(new ChangeCell()).bindNode(row);
        return (record) => cell.setData(record);
      },
    );
    begin_btn.onTouchEnd = () => {
      const [card] = cardsToGive();
      const from = begin_btn.node.worldPosition;
      this.close();
      if (card) Entry.require(GiveCardViewController).showView({ card, from });
    };
    tabs.onSelect = () => this.loadTab();
    retry_btn.onTouchEnd = () => {
      this.showRecords([], 'album_loading');
      void this.reloadGiftRecords();
    };
    // Gifts of a season can't be accepted after its end, so their rows change.
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (activity) => {
      if (this.isActive() && activity?.type === CardController.instance.activityType)
        void this.reloadGiftRecords();
    });
    // A card that a friend gave may have arrived.
    this.addEventListener(
      EventName.CARD_VIEW_UPDATE,
      () => this.isActive() && void this.reloadGiftRecords(),
    );
  }

  protected override onOpen(): void {
    this.parts.empty.active = false;
    this.showGiveButtonOrNote();
    this.loadTab();
  }

  private loadTab(): void {
    this.records = [];
    this.isLoading = true;
    fade(this.parts.list.node, false);
    void this.reloadGiftRecords();
    this.delayCall(QUICK_REPLY_SECONDS, () => {
      if (this.isLoading) this.showRecords([], 'album_loading');
    });
  }

  /** The old rows stay until a reply arrives. */
  async reloadGiftRecords(): Promise<void> {
    const request = ++this.requests;
    const exchangeType =
      this.parts.tabs.selectedIndex === 0 ? JIGSAW_EXCHANGE_GIVE : JIGSAW_EXCHANGE_RECEIVE;
    const body = pbMsg.NcGetCardExchangeRecord.create({ exchangeType });
    const { reply } = await askServer(body, pbMsg.NsGetCardExchangeRecord);
    if (request !== this.requests || !this.isValid()) return;
    this.showRecords(reply?.list ?? this.records, reply ? 'album_no_gifts' : 'album_list_failed');
  }

  showRecords(records: readonly pbMsg.CardExchangeRecord[], emptyNoteKey: string): void {
    const { list, empty, empty_note, retry_btn } = this.parts;
    const isFirst = this.records.length === 0;
    this.records = records;
    this.isLoading = false;
    // If the new tab is empty, the rows of the previous tab stay visible while the list fades out.
    // Likewise, the notice keeps its text while it fades out.
    fade(list.node, records.length > 0);
    fade(empty, records.length === 0);
    if (records.length > 0) this.showRows(records);
    if (isFirst) list.scrollToIndex(0);
    this.showGiveButtonOrNote();
    if (records.length > 0) return;
    empty_note.string = emptyNoteKey;
    fade(retry_btn.node, emptyNoteKey === 'album_list_failed');
  }

  /**
   * Shows the button that gives a card away. Without a spare card, a note explains how to get one.
   */
  private showGiveButtonOrNote(): void {
    const { begin_btn, spare_note } = this.parts;
    const hasSpare = cardsToGive().length > 0;
    fade(begin_btn.node, hasSpare);
    fade(spare_note, !hasSpare);
  }
}
