import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { comeUp, Label, ListView, Node, registered, Sprite, ToggleGroup } from '../../../engine';
import { nameOf } from '../../../passcard/rank/player-name';
import { ask } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { PLButton } from '../../../ui';
import { findParts } from '../../../ui/parts';
import { showReward } from '../../../ui/reward/reward-manager';
import { EventView } from '../../common/event-view';
import { JigsawController } from '../jigsaw-controller';
import { shareJigsaw } from '../jigsaw-gifts';
import { pieceIcon } from '../jigsaw-windows';

const { JIGSAW_EXCHANGE_GIVE, JIGSAW_EXCHANGE_RECEIVE } = pbMsg.EnJigsawExchangeType;

type Exchange = pbMsg.JigsawExchangeRecord;

const rowNeeds = {
  icon: Sprite,
  piece_name: Label,
  player: Label,
  done: Node,
  share_btn: PLButton,
};

/** The pieces given and received in this run. */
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
  /** Only the reply to the last request is shown. */
  private requests = 0;

  protected override onInit(): void {
    super.onInit();
    const { tabs, list, retry_btn } = this.parts;
    list.setItemRenderEvent((row, index) => fillRow(row, this.records[index] as Exchange));
    tabs.onSelect = retry_btn.onTouchEnd = () => this.load();
    // A friend's piece has come.
    this.addEventListener(EventName.UPDATE_JIGSAW, () => this.isActive() && void this.refresh());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.load();
  }

  showRecords(records: readonly Exchange[], ifNone = 'jigsaw_record_none'): void {
    const { list, empty, empty_note, retry_btn } = this.parts;
    this.records = records;
    list.numItems = records.length;
    empty.active = records.length === 0;
    empty_note.string = ifNone;
    retry_btn.node.active = ifNone === 'UI_wlyc';
  }

  private load(): void {
    this.showRecords([], 'jigsaw_record_loading');
    void this.refresh();
  }

  /** What is there stays until a reply comes. */
  async refresh(): Promise<void> {
    const request = ++this.requests;
    const body = pbMsg.NcGetJigsawExchangeRecord.create({
      activityId: Number(JigsawController.instance.activityId),
      exchangeType:
        this.parts.tabs.selectedIndex === 0 ? JIGSAW_EXCHANGE_GIVE : JIGSAW_EXCHANGE_RECEIVE,
    });
    const { reply } = await ask(body, pbMsg.NsGetJigsawExchangeRecord);
    if (request !== this.requests || !this.isValid()) return;
    const isFirst = this.records.length === 0;
    this.showRecords(reply?.list ?? this.records, reply ? undefined : 'UI_wlyc');
    if (isFirst) comeUp(this.parts.list.node);
  }
}

function fillRow(row: Node, { recordId, jigsawId: point, uid, nickName, level }: Exchange): void {
  const { icon, piece_name, player, done, share_btn } = findParts(row, rowNeeds, 'A gift');
  const friend = nameOf({ nickName, userId: uid });
  void showReward(icon, pieceIcon(point));
  piece_name.string = i18nManager.getLabel('reward_piece', [point]);
  player.string = uid
    ? i18nManager.getLabel('jigsaw_record_player', [friend, level])
    : i18nManager.getLabel('jigsaw_record_waiting');
  done.active = uid !== '';
  share_btn.node.active = uid === '';
  share_btn.onTouchEnd = () => shareJigsaw({ point, recordId });
}
