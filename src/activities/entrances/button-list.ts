import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { comeUp, fade, Label, Node, strayTaps } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { ChildView } from '../../ui';
import { sideColumns } from '../../ui/main/side-columns';
import { RedDot } from '../../ui/red-dot';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { popupHooks } from '../popups/ports';
import type { ButtonRow } from './button-config';
import { type BaseEntranceBtnData, type ButtonState, createButtonData } from './button-data';
import { ButtonView, FADE_SECONDS } from './button-view';
import type { EntranceResourceLoader } from './entrance-resource-loader';

export enum BtnListType {
  LEFT = 0,
  RIGHT = 1,
}

/** After these a button may look different at once; all else is seen within a second. */
export const buttonEvents = [
  EventName.UPDATE_BUTTONS,
  EventName.UP_LEVEL,
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.HOT_SALE_UPDATE,
  EventName.BANK_PROGRESS_UPDATE,
  EventName.PASSCAED_BUY_SUCCESS,
] as const;

const CELL = sideColumns.cell;
const MAX_COLUMNS = 5;
const TRAY_MARGIN = 10;
/** Seconds between two beats of an icon. */
const BEAT_INTERVAL = 4;

interface ListEntry {
  readonly data: BaseEntranceBtnData;
  /** The buttons of one activity have it in common. */
  readonly group: number;
  /** Made when it is first in sight. */
  view: ButtonView | null;
}

/**
 * A column of entrance buttons at an edge of the screen, which keeps itself up to date. What can be
 * used now comes first, with one button of each activity before their others. The first few are in
 * sight; a tap on the count of the others unfolds all of them on a tray.
 */
export class ButtonList extends ChildView {
  private readonly parts = this.needs({
    outside: Node,
    btn_list_bg: Node,
    content: Node,
    list_direction: Node,
    more: Label,
    red: RedDot,
  });
  private readonly entries: readonly ListEntry[];
  private isUnfolded = false;
  private isUnfolding = false;
  private hasTray = false;
  /** Nobody has seen yet where its buttons stood. */
  private isArriving = false;
  private seconds = 0;

  /**
   * `parent`'s origin is the middle of the first button's upper edge. `places`: how many buttons
   * are in sight, where that doesn't depend on the screen.
   */
  constructor(
    private readonly loader: EntranceResourceLoader,
    private readonly type: BtnListType,
    rows: readonly ButtonRow[],
    parent: Node,
    private readonly places?: number,
  ) {
    super();
    this.entries = rows.map((row) => ({
      data: createButtonData(row),
      group: 'activityType' in row ? row.activityType : -row.clientButtonType,
      view: null,
    }));
    const node = loader.prefabs.list.instantiate();
    parent.addChild(node);
    this.bindNode(node);
  }

  protected override onInit(): void {
    const { outside, list_direction } = this.parts;
    outside.on('touch-start', () => this.setUnfolded(false));
    this.addClickEventListener(list_direction, () => {
      // It folds what it has unfolded, and a double tap must not undo itself.
      strayTaps.buttonChanged();
      this.setUnfolded(!this.isUnfolded);
    });
    for (const event of buttonEvents) this.addEventListener(event, this.refreshWithDots);
    const moves = PlatformManager.instance.platform.enableBtnSpine();
    this.eachSecond(() => this.refresh(moves && ++this.seconds % BEAT_INTERVAL === 0));
    // Who looks for a button on the tray is not to lose it to an offer.
    this.scope.add(popupHooks.holdsScreen, () => this.isUnfolded && this.isActive());
    this.refresh();
  }

  protected override onActive(): void {
    this.isArriving = true;
    this.refreshWithDots();
    this.isArriving = false;
  }

  /** Brings a button into sight, for a guide to point at; null while it can't be shown. */
  reveal(id: number): Node | null {
    const entry = this.entries.find(({ data }) => data.id === id);
    this.refresh();
    if (!entry || this.visibleEntries().every((place) => place.entry !== entry)) return null;
    if (!entry.view?.isShown) this.setUnfolded(true);
    return entry.view?.node ?? null;
  }

  setUnfolded(isUnfolded: boolean): void {
    if (isUnfolded === this.isUnfolded) return;
    this.isUnfolded = isUnfolded;
    // The tray reaches over the other column.
    const { parent } = this.node;
    if (isUnfolded && parent) parent.parent?.addChild(parent);
    this.isUnfolding = true;
    this.refresh();
    this.isUnfolding = false;
  }

  refresh(beats = false): void {
    if (!this.isActive()) return;
    const line = this.visibleEntries();
    const places = this.places ?? sideColumns.places;
    // Its count would take the place of a single one.
    const isShort = line.length <= places + 1;
    if (isShort) this.isUnfolded = false;
    const count = this.isUnfolded || isShort ? line.length : places;
    const rows = isShort
      ? Math.max(places, count)
      : Math.max(places, Math.ceil(count / MAX_COLUMNS));
    // One icon at a time, down the column, the two sides by turns.
    const beating = (this.seconds / BEAT_INTERVAL + this.type * places) % (places * 2);

    const inSight = new Set(line.slice(0, count).map(({ entry }) => entry));
    for (const entry of this.entries) if (!inSight.has(entry)) entry.view?.hide();
    for (const [place, { entry, state }] of line.slice(0, count).entries()) {
      const view = this.placeButton(entry, Math.floor(place / rows), place % rows);
      view.updateView(state);
      if (beats && (state.breathes || place === beating)) view.beat();
    }
    const rest = line.slice(count).map(({ state }) => state);
    // Where it fades it stays: one more button stands there from now on.
    if (this.isUnfolded || rest.length > 0) this.placeMoreButton(rows);
    this.showTray(Math.ceil(count / rows), rows);
    this.showHiddenCount(rest);
  }

  /** All that the player may see, in the order of their places. */
  private visibleEntries(): { entry: ListEntry; state: ButtonState }[] {
    const groups = new Set<number>();
    const line = this.entries.flatMap((entry) => {
      const state = entry.data.state();
      if (!state) return [];
      const isFirst = state.phase === 'open' && !groups.has(entry.group);
      if (isFirst) groups.add(entry.group);
      return { entry, state, rank: isFirst ? 0 : state.phase === 'open' ? 1 : 2 };
    });
    return line.sort((one, other) => one.rank - other.rank);
  }

  /** A new day, a level or the opening of a run can light a dot without a word from its owner. */
  private refreshWithDots(): void {
    if (!this.isActive()) return;
    this.refresh();
    const types = this.entries.flatMap(({ data }) => data.state()?.redDotType ?? []);
    RedDotManager.sendRedDotRefresh(types);
  }

  private get directionToCenter(): number {
    return this.type === BtnListType.LEFT ? 1 : -1;
  }

  private placeButton(entry: ListEntry, column: number, row: number): ButtonView {
    const isNew = !entry.view?.isShown;
    entry.view ??= this.createView(entry.data);
    const { view } = entry;
    const place = {
      x: this.directionToCenter * column * CELL.width,
      y: -(row + 0.5) * CELL.height,
    };
    // Any other tap, as one that builds, can bring a button that the player didn't ask for.
    const isAsked = this.isUnfolding && strayTaps.isAnswering;
    const isElsewhere = view.moveTo(place, !isNew && !isAsked && !this.isArriving);
    // A finger may be on its way to the button that was there.
    if ((isNew || isElsewhere) && !isAsked) strayTaps.surprise(view.node, true);
    view.show();
    if (isNew) view.popIn(column * 0.03);
    return view;
  }

  private createView(data: BaseEntranceBtnData): ButtonView {
    const view = new ButtonView(this.loader, () => {
      this.setUnfolded(false);
      data.onClickHandle();
    });
    const node = this.loader.prefabs.button.instantiate();
    node.name = `entrance_${data.id}`;
    this.parts.content.addChild(node);
    this.addChildView(view).bindNode(node);
    return view;
  }

  private placeMoreButton(rows: number): void {
    const { list_direction } = this.parts;
    const foot = -rows * CELL.height - list_direction.height / 2;
    if (list_direction.y === foot) return;
    list_direction.y = foot;
    comeUp(list_direction);
  }

  private showTray(columns: number, rows: number): void {
    const { outside, btn_list_bg: tray, list_direction } = this.parts;
    outside.active = this.isUnfolded;
    if (this.hasTray !== this.isUnfolded) this.fadeTray();
    if (!this.hasTray) return;
    const height = rows * CELL.height + list_direction.height + TRAY_MARGIN;
    tray.setSize(columns * CELL.width + TRAY_MARGIN, height);
    tray.x = (this.directionToCenter * ((columns - 1) * CELL.width + TRAY_MARGIN / 2)) / 2;
  }

  /** It comes and goes with the buttons on it. */
  private fadeTray(): void {
    const { btn_list_bg: tray } = this.parts;
    this.hasTray = this.isUnfolded;
    fade(tray, this.hasTray, FADE_SECONDS);
  }

  /** Their count, and a red dot when one of them has one. */
  private showHiddenCount(rest: readonly ButtonState[]): void {
    const { list_direction, more, red } = this.parts;
    const hasMore = this.isUnfolded || rest.length > 0;
    fade(list_direction, hasMore, FADE_SECONDS);
    const count = `+${rest.length}`;
    if (hasMore) more.string = this.isUnfolded ? i18nManager.getLabel('entrance_fold') : count;
    const types = new Set(rest.map(({ redDotType }) => redDotType));
    types.delete(RedDotType.None);
    if (types.size === red.types.length && red.types.every((type) => types.has(type))) return;
    red.clear();
    for (const type of types) red.add(type);
  }
}
