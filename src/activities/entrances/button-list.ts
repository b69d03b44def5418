import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { fade, fadeInNewContent, Label, Node, strayTaps } from '../../engine';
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

/**
 * Events that may change a button and refresh it at once. All other changes are seen within a
 * second.
 */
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
/** Seconds from one hopping icon to the next. */
const BEAT_INTERVAL = 4;

interface ListEntry {
  readonly data: BaseEntranceBtnData;
  /** The same number for all buttons of one live event. */
  readonly group: number;
  /** Created when the button is first visible. */
  view: ButtonView | null;
}

/**
 * A column of entrance buttons at an edge of the screen, which updates itself. Buttons that can be
 * used now come first, beginning with one button of each live event. Only the first few buttons are
 * visible. Below them is the number of hidden ones, and a tap on it unfolds all buttons on a tray.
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
  /**
   * Whether the column is just appearing. Its buttons then don't glide to their places, because the
   * player hasn't seen them anywhere else.
   */
  private isArriving = false;
  private seconds = 0;
  /** Whether all icons hop in turn. Otherwise only those hop that have a reason (`breathes`). */
  private readonly hopsInTurn = PlatformManager.instance.platform.enableBtnSpine();

  /**
   * `parent` is the node for the column of buttons. Its origin is the middle of the first button's
   * upper edge. `places` is the number of buttons that are visible without the tray. If it is
   * omitted, it depends on the height of the screen.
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
      // The same button folds and unfolds the tray, so the second half of a double tap mustn't
      // count.
      strayTaps.noteButtonReplaced();
      this.setUnfolded(!this.isUnfolded);
    });
    for (const event of buttonEvents) this.addEventListener(event, this.refreshWithRedDots);
    this.eachSecond(() => this.refresh(++this.seconds % BEAT_INTERVAL === 0));
    // No pop-up opens while the tray is unfolded, because the player may be looking for a button on
    // it.
    this.scope.add(popupHooks.holdsScreen, () => this.isUnfolded && this.isActive());
    this.refresh();
  }

  protected override onActive(): void {
    this.isArriving = true;
    this.refreshWithRedDots();
    this.isArriving = false;
  }

  /**
   * Makes a button visible so that a guide can point to it, and returns its node. Returns null
   * while the button can't be shown.
   */
  revealButton(buttonId: number): Node | null {
    const entry = this.entries.find(({ data }) => data.id === buttonId);
    this.refresh();
    if (!entry || this.availableEntries().every((place) => place.entry !== entry)) return null;
    if (!entry.view?.isShown) this.setUnfolded(true);
    return entry.view?.node ?? null;
  }

  setUnfolded(isUnfolded: boolean): void {
    if (isUnfolded === this.isUnfolded) return;
    this.isUnfolded = isUnfolded;
    // Brings this column in front of the other one, because the tray covers that column, too.
    const { parent } = this.node;
    if (isUnfolded && parent) parent.parent?.addChild(parent);
    this.isUnfolding = true;
    this.refresh();
    this.isUnfolding = false;
  }

  refresh(hopsIcons = false): void {
    if (!this.isActive()) return;
    const line = this.availableEntries();
    const places = this.places ?? sideColumns.visibleRows;
    // If only one button doesn't fit, it is shown instead of the number of hidden buttons, which
    // needs as much space.
    const isShort = line.length <= places + 1;
    if (isShort) this.isUnfolded = false;
    const count = this.isUnfolded || isShort ? line.length : places;
    const rows = isShort
      ? Math.max(places, count)
      : Math.max(places, Math.ceil(count / MAX_COLUMNS));
    // The place whose icon hops now. The hop moves down one column of the screen, then down the
    // other.
    const beating = (this.seconds / BEAT_INTERVAL + this.type * places) % (places * 2);

    const inSight = new Set(line.slice(0, count).map(({ entry }) => entry));
    for (const entry of this.entries) if (!inSight.has(entry)) entry.view?.hide();
    for (const [place, { entry, state }] of line.slice(0, count).entries()) {
      const view = this.placeButton(entry, Math.floor(place / rows), place % rows);
      view.updateView(state);
      const isItsTurn = this.hopsInTurn && place === beating;
      if (hopsIcons && (state.breathes || isItsTurn)) view.hopIcon();
    }
    const rest = line.slice(count).map(({ state }) => state);
    // If no buttons are hidden any more, the button that showed their number doesn't move. It fades
    // out where it is, because the last entrance now takes its place.
    if (this.isUnfolded || rest.length > 0) this.placeMoreButton(rows);
    this.updateTray(Math.ceil(count / rows), rows);
    this.updateMoreButton(rest);
  }

  /** Returns all buttons that the player may see, in the order of their places. */
  private availableEntries(): { entry: ListEntry; state: ButtonState }[] {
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

  /**
   * Refreshes the buttons and their red dots. The dots may have changed without a message from
   * their feature, because of a new day, a new level or the opening of a live event.
   */
  private refreshWithRedDots(): void {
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
    entry.view ??= this.addButtonView(entry.data);
    const { view } = entry;
    const place = {
      x: this.directionToCenter * column * CELL.width,
      y: -(row + 0.5) * CELL.height,
    };
    // Whether the player has just unfolded the tray, and so expects this button. Other taps, such
    // as one that builds something, can also make buttons appear, but the player doesn't expect
    // those.
    const isAsked = this.isUnfolding && strayTaps.isHandlingClick;
    const isElsewhere = view.moveTo(place, !isNew && !isAsked && !this.isArriving);
    // A finger may be about to touch the button that was here before. Such a tap must not press
    // this button.
    if ((isNew || isElsewhere) && !isAsked) strayTaps.noteSurprise(view.node, true);
    view.show();
    if (isNew) view.popIn(column * 0.03);
    return view;
  }

  private addButtonView(data: BaseEntranceBtnData): ButtonView {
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
    fadeInNewContent(list_direction);
  }

  private updateTray(columns: number, rows: number): void {
    const { outside, btn_list_bg: tray, list_direction } = this.parts;
    outside.active = this.isUnfolded;
    if (this.hasTray !== this.isUnfolded) this.fadeTray();
    if (!this.hasTray) return;
    const height = rows * CELL.height + list_direction.height + TRAY_MARGIN;
    tray.setSize(columns * CELL.width + TRAY_MARGIN, height);
    tray.x = (this.directionToCenter * ((columns - 1) * CELL.width + TRAY_MARGIN / 2)) / 2;
  }

  /** Fades the tray in or out, as fast as the buttons on it. */
  private fadeTray(): void {
    const { btn_list_bg: tray } = this.parts;
    this.hasTray = this.isUnfolded;
    fade(tray, this.hasTray, FADE_SECONDS);
  }

  /** Shows the number of hidden buttons, and a red dot if any of these buttons has one. */
  private updateMoreButton(hidden: readonly ButtonState[]): void {
    const { list_direction, more, red } = this.parts;
    const hasMore = this.isUnfolded || hidden.length > 0;
    fade(list_direction, hasMore, FADE_SECONDS);
    const count = `+${hidden.length}`;
    if (hasMore) more.string = this.isUnfolded ? i18nManager.getLabel('entrance_fold') : count;
    const types = new Set(hidden.map(({ redDotType }) => redDotType));
    types.delete(RedDotType.None);
    if (types.size === red.types.length && red.types.every((type) => types.has(type))) return;
    red.clear();
    for (const type of types) red.add(type);
  }
}
