import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, ListView, Node, registered, Sprite, ToggleGroup } from '../../../engine';
import { askServer } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { PLButton } from '../../../ui';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { findParts } from '../../../ui/parts';
import { setRewardPicture } from '../../../ui/reward/reward-manager';
import { QUICK_REPLY_SECONDS } from '../../../ui/slow-load';
import { EventView } from '../../common/event-view';
import { JigsawController } from '../jigsaw-controller';
import { shareJigsaw } from '../jigsaw-gifts';
import { pieceAsReward } from '../jigsaw-windows';

const { JIGSAW_EXCHANGE_GIVE, JIGSAW_EXCHANGE_RECEIVE } = pbMsg.EnJigsawExchangeType;

type Exchange = pbMsg.JigsawExchangeRecord;

const rowNeeds = {
  icon: Sprite,
  piece_name: Label,
  player: Label,
  done: Node,
  share_btn: PLButton,
};

/** Lists the pieces that the player has given and received in this run. */
@registered('JigsawRecordView')
export class JigsawRecordView extends EventView {
  private readonly parts = this.needs({
    tabs: ToggleGroup,
    list: ListView,
    empty: Node,
    empty_note: i18nLabel,
    retry_btn: PLButton,
  });
  private records: readonly Exchange[] = [];
  /**
   * Whether the records of a newly chosen tab haven't arrived yet. Meanwhile, the records of the
   * old tab fade out.
   */
  private isLoading = false;
  /** Number of requests so far. Only the reply to the latest one is shown. */
  private requests = 0;

  protected override onInit(): void {
    super.onInit();
    const { tabs, list, retry_btn } = this.parts;
    list.setItemRenderEvent((row, index) => {
      const record = this.records[index];
      if (record) fillRow(row, record);
    });
    tabs.onSelect = () => this.load();
    retry_btn.onTouchEnd = () => {
      this.load();
      this.showMessage('jigsaw_record_loading');
    };
    // Update the list, because a friend's piece may have arrived.
    this.addEventListener(EventName.UPDATE_JIGSAW, () => this.isActive() && void this.refresh());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.parts.empty.active = false;
    this.load();
  }

  showRecords(records: readonly Exchange[], ifNone = 'jigsaw_record_none'): void {
    const { list } = this.parts;
    this.records = records;
    // If there are no records, the list keeps its old rows, because they fade out together with it.
    if (records.length > 0) {
      list.numItems = records.length;
      if (this.isLoading) list.scrollToIndex(0);
    }
    this.isLoading = false;
    this.showMessage(records.length > 0 ? null : ifNone);
  }

  private showMessage(text: string | null): void {
    const { list, empty, empty_note, retry_btn } = this.parts;
    fade(list.node, text === null);
    fade(empty, text !== null);
    if (!text) return;
    fade(retry_btn.node, text === 'UI_wlyc');
    empty_note.string = text;
  }

  private load(): void {
    this.isLoading = true;
    fade(this.parts.list.node, false);
    void this.refresh();
    this.delayCall(QUICK_REPLY_SECONDS, () => {
      if (this.isLoading) this.showMessage('jigsaw_record_loading');
    });
  }

  /** Requests the records again. The current rows stay until the reply arrives. */
  async refresh(): Promise<void> {
    const request = ++this.requests;
    const body = pbMsg.NcGetJigsawExchangeRecord.create({
      activityId: Number(JigsawController.instance.activityId),
      exchangeType:
        this.parts.tabs.selectedIndex === 0 ? JIGSAW_EXCHANGE_GIVE : JIGSAW_EXCHANGE_RECEIVE,
    });
    const { reply } = await askServer(body, pbMsg.NsGetJigsawExchangeRecord);
    if (request !== this.requests || !this.isValid()) return;
    const known = this.isLoading ? [] : this.records;
    this.showRecords(reply?.list ?? known, reply ? undefined : 'UI_wlyc');
  }
}

function fillRow(
  row: Node,
  { recordId, jigsawId: pieceNumber, uid, nickName, level }: Exchange,
): void {
  const { icon, piece_name, player, done, share_btn } = findParts(row, rowNeeds, 'A gift');
  const friend = displayNameOf({ nickName, userId: uid });
  void setRewardPicture(icon, pieceAsReward(pieceNumber));
  piece_name.string = i18nManager.getLabel('reward_piece', [pieceNumber]);
  player.string = uid
    ? i18nManager.getLabel('jigsaw_record_player', [friend, level])
    : i18nManager.getLabel('jigsaw_record_waiting');
  done.active = uid !== '';
  share_btn.node.active = uid === '';
  share_btn.onTouchEnd = () => shareJigsaw({ pieceNumber, recordId });
}
