/*
 * Lays out cards for picking as a table with four in a row. `showSections` cuts the sections into
 * rows, the table fills row views with them, and each row passes its cards on to its cells. What a
 * tap does and which cards carry a mark is left to the owner's `Picker`. Cells ask it again in
 * `updateMark`, so an owner changes its choice first and then calls `updateMarks`.
 */
import { i18nLabel } from '../../../core/i18n-label';
import { Atlas, fade, fadeInNewContent, Label, Node, Prefab, Sprite } from '../../../engine';
import { ChildView, PLTableView } from '../../../ui';
import { createTableFiller } from '../../../ui/row-table';
import { SingleCardView } from '../../face/single-card-view';
import type { CardData } from '../../model/card-data';
import { Pulse } from './pulse';

const COLUMNS = 4;
const CARDS_HEIGHT = 232;
const HEADING_HEIGHT = 64;

interface CardSection {
  /** The key of the heading's text. */
  readonly heading?: string;
  readonly cards: readonly CardData[];
}

interface Picker {
  onTap(card: CardData): void;
  /** Returns the text of the mark on a chosen card, or null for other cards. */
  markOf(card: CardData): string | null;
}

class PickCell extends ChildView {
  private readonly parts = this.needs({
    face: Node,
    frame: Node,
    mark: Node,
    mark_label: Label,
    spare: Node,
    spare_count: Label,
    inclined_bg: Sprite,
    card_content: Atlas,
  });
  private readonly face = this.addChildView(new SingleCardView());
  private pulse!: Pulse;

  constructor(private readonly picker: Picker) {
    super();
  }

  protected override onInit(): void {
    this.face.bindNode(this.parts.face);
    this.face.doNotShowTags();
    this.pulse = new Pulse(this.parts.frame, 1.04);
    this.addClickEventListener(this.node, () => {
      if (this.face.cardData) this.picker.onTap(this.face.cardData);
    });
  }

  setData(card: CardData | undefined): void {
    const { spare, spare_count, inclined_bg, card_content } = this.parts;
    const copies = card?.spareCopies ?? 0;
    // The comparison must come before `face.setData` replaces the old card. A cell that is reused
    // for another card sets its mark in 0 seconds, so the old card's mark isn't seen fading; with
    // the same card, the default fade applies.
    const seconds = card && card === this.face.cardData ? undefined : 0;
    this.node.active = !!card;
    this.face.setData(card);
    // The badge starts at two spare copies, because a single one needs no count.
    spare.active = inclined_bg.node.active = copies > 1;
    spare_count.string = `×${copies}`;
    inclined_bg.frame = card_content.frame(`card_bg_${card?.cardType}`);
    this.updateMark(seconds);
  }

  updateMark(fadeSeconds?: number): void {
    const { frame, mark, mark_label } = this.parts;
    const text = this.face.cardData && this.picker.markOf(this.face.cardData);
    this.pulse.isOn = text !== null;
    for (const part of [frame, mark]) fade(part, text !== null, fadeSeconds);
    if (text !== null) mark_label.string = text;
  }
}

class CardRow extends ChildView {
  private readonly parts = this.needs({ heading: Node, group_name: i18nLabel, cells: Node });
  readonly cells: PickCell[] = [];

  constructor(private readonly picker: Picker) {
    super();
  }

  protected override onInit(): void {
    for (const node of this.parts.cells.children) {
      const cell = this.addChildView(new PickCell(this.picker)).bindNode(node);
      this.cells.push(cell);
    }
  }

  setData({ heading, cards }: CardSection): void {
    const { parts } = this;
    parts.heading.active = !!heading;
    if (heading) parts.group_name.string = heading;
    // A row with a heading is 232 + 64 = 296 high, and moving the cells down by 32 leaves the
    // heading its 64 above them.
    parts.cells.y = heading ? -HEADING_HEIGHT / 2 : 0;
    // The loop goes through the cells, not the cards, so that in a short last row the cells left
    // over get undefined and hide.
    for (const [column, cell] of this.cells.entries()) cell.setData(cards[column]);
  }
}

/**
 * The list of cards in the two windows in which the player picks cards, with four cards in a row.
 * Bind it to the root node of the window's view.
 */
export class CardRows extends ChildView {
  private readonly parts = this.needs({ list: PLTableView, no_card: Node, card_row: Prefab });
  private readonly cells: PickCell[] = [];
  private rows: readonly CardSection[] = [];
  private showRows!: (rows: readonly CardSection[]) => void;

  constructor(private readonly picker: Picker) {
    super();
  }

  get isEmpty(): boolean {
    return this.rows.length === 0;
  }

  protected override onInit(): void {
    const { list, card_row } = this.parts;
    const heightOf = ({ heading }: CardSection) => CARDS_HEIGHT + (heading ? HEADING_HEIGHT : 0);
    this.showRows = createTableFiller(list, card_row, heightOf, (node) => {
      const row = this.addChildView(new CardRow(this.picker)).bindNode(node);
      // Binding has filled `row.cells` by now. They are collected here so that `updateMarks` can
      // reach them.
      this.cells.push(...row.cells);
      return (section) => row.setData(section);
    });
  }

  /** Shows the sections one below the other. Sections without cards are left out. */
  showSections(sections: readonly CardSection[]): void {
    // Ten cards become rows of 4, 4 and 2, and only the first row carries the heading. An empty
    // section gives 0 rows.
    this.rows = sections.flatMap(({ heading, cards }) =>
      Array.from({ length: Math.ceil(cards.length / COLUMNS) }, (_, row) => ({
        heading: row === 0 ? heading : undefined,
        cards: cards.slice(row * COLUMNS, (row + 1) * COLUMNS),
      })),
    );
    this.showRows(this.rows);
    const { list, no_card } = this.parts;
    // New content starts at the top, so a caller that wants a certain group in view must call
    // `scrollToGroup` afterwards.
    list.scrollToIndex(0);
    fade(no_card, this.isEmpty);
    fadeInNewContent(list.node);
  }

  updateMarks(): void {
    for (const cell of this.cells) cell.updateMark();
  }

  scrollToGroup(groupId: string): void {
    // The first card speaks for its whole row, which holds as long as each section contains a
    // single group. If no row matches, the list stays where it is.
    const index = this.rows.findIndex(({ cards }) => cards[0]?.groupId === groupId);
    if (index >= 0) this.parts.list.scrollToIndex(index, 0.4);
  }
}
