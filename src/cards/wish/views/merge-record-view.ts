/*
 * Shows past merges in a table, each row with its cards, its time and a sign for a wish that came
 * true. onInit builds the function that fills the table, so it must run before onOpen, which calls
 * that function with the current records.
 */
import { CalendarTime } from '../../../core/calendar-time';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, Prefab, registered } from '../../../engine';
import { BaseView, ChildView, PLTableView } from '../../../ui';
import { createTableFiller } from '../../../ui/row-table';
import { SingleCardView } from '../../face/single-card-view';
import { CardController } from '../../model/card-controller';
import type { MergeRecord } from '../../model/merge-record';

const ROW_HEIGHT = 256;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** One past merge: three materials, and the card that they became. */
class MergeRecordItem extends ChildView {
  private readonly parts = this.needs({ cards: Node, time: Label, came_true: Node });
  private readonly faces: SingleCardView[] = [];

  protected override onInit(): void {
    for (const node of this.parts.cards.children) {
      const face = this.addChildView(new SingleCardView()).bindNode(node);
      face.doNotShowTags();
      this.faces.push(face);
    }
  }

  setData({ MatIds, isSuccess, targetId, time }: MergeRecord): void {
    // The target comes after the materials, so with three materials it lands on faces[3]. The
    // children of the cards node must therefore be in this order. An id without a face is skipped.
    for (const [index, id] of [...MatIds, targetId].entries()) {
      this.faces[index]?.setData(CardController.instance.getCardData(id));
    }
    // The record holds seconds, and the factor turns them into milliseconds.
    const { monthIndex, day, hour, minute } = new CalendarTime(time * 1000);
    // Months count from 0: monthIndex 0, day 5, hour 9 and minute 3 become 1, 5, "09" and "03".
    const moment = [monthIndex + 1, day, twoDigits(hour), twoDigits(minute)];
    this.parts.time.string = i18nManager.getLabel('wish_record_time', moment);
    this.parts.came_true.active = isSuccess === 1;
  }
}

/** Lists the latest merges, the newest first. */
@registered('MergeRecordView')
export class MergeRecordView extends BaseView {
  private readonly parts = this.needs({ list: PLTableView, no_card: Node, record_item: Prefab });
  private showRows!: (records: readonly MergeRecord[]) => void;

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/record/prefab';
  }

  protected override onInit(): void {
    this.showRows = createTableFiller(
      this.parts.list,
      this.parts.record_item,
      ROW_HEIGHT,
      (node) => {
        // The item and its faces are set up here, once for the node. The returned function only
        // sets data, so the same row can show another record later.
        const item = this.addChildView(new MergeRecordItem()).bindNode(node);
        return (record: MergeRecord) => item.setData(record);
      },
    );
  }

  protected override onOpen(): void {
    const records = CardController.instance.getMergeRecords().reverse();
    this.showRows(records);
    this.parts.no_card.active = records.length === 0;
  }
}
