import { BoardThemeModel } from '../../config/models';
import { countAsPlay } from '../../core/acts';
import { AssetsManager } from '../../core/assets/assets-manager';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { type EventTheme, eventThemes, player } from './ports';

export enum ThemeType {
  None = 0,
  Board = 1,
  NPC = 2,
}

/** The theme that a player gets for completing the cup's great order, `CUP_TASK`. */
const CUP_THEME = '1560003';
const CUP_TASK = '1520001';

/**
 * The NPC whose pictures are installed with the game. It places all orders until the player reaches
 * `NPC_CHOICE_LEVEL`.
 */
export const FIRST_NPC = 'NPC1';
/** From this level on, the orders come from the NPCs that the player has chosen. */
export const NPC_CHOICE_LEVEL = 4;

/**
 * The themes of live events. If several events open at the same time, the board is switched to the
 * last of their themes in this order.
 */
const EVENT_THEMES = [
  '1560019', // space travel
  '1560018', // mid-autumn
  '1560014', // scratch
  '1560015', // balloon
  '1560016', // halloween
  '1560017', // firefly
  '1560020', // workshop
  '1560021', // candy
];

export type ThemeRow = pbMsg.BoardTheme;

/**
 * The themes of the main board and the NPCs next to it: which the player owns, and which are in
 * use.
 */
@registered('ThemeController')
export class ThemeController extends BaseController {
  get allBoardThemes(): readonly ThemeRow[] {
    return BoardThemeModel.modelsArray.filter(({ themeType }) => themeType === ThemeType.Board);
  }
  get allNPCThemes(): readonly ThemeRow[] {
    return BoardThemeModel.modelsArray.filter(({ themeType }) => themeType === ThemeType.NPC);
  }

  protected override onGameStart(): void {
    const data = player.themeData();
    if (data.chosenNPCs.length === 0) data.chosenNPCs = this.allNPCThemes.map(({ id }) => id);
    this.startOrEndEventThemes(true);
    data.currentBoardTheme ||= this.defaultBoardTheme();
    for (const { id } of this.allBoardThemes.filter(isOwnedFromStart)) this.unlockBoardTheme(id);
    if (player.hasCompletedTask(CUP_TASK)) this.unlockBoardTheme(CUP_THEME);
    player.save();
  }

  // ---- boards ----

  defaultBoardTheme(): string {
    return this.allBoardThemes.find(isOwnedFromStart)?.id ?? '';
  }

  chosenBoardThemeId(): string {
    return player.themeData().currentBoardTheme || this.defaultBoardTheme();
  }

  boardThemeDataWithId(id: string): ThemeRow | undefined {
    return this.allBoardThemes.find((theme) => theme.id === id);
  }

  /** Returns the ids of the themes that the player owns. */
  unlockBoardThemeIds(): readonly string[] {
    return player.themeData().unlockedBoardThemes;
  }

  isBoardThemeUnlocked(id: string): boolean {
    return this.unlockBoardThemeIds().includes(id);
  }

  unlockBoardTheme(id: string): void {
    if (!id || this.isBoardThemeUnlocked(id)) return;
    const data = player.themeData();
    data.unlockedBoardThemes = [...data.unlockedBoardThemes, id];
  }

  /** Takes a theme from the player. If it is in use, the first remaining theme replaces it. */
  lockBoardTheme(id: string): void {
    if (!this.isBoardThemeUnlocked(id)) return;
    const data = player.themeData();
    data.unlockedBoardThemes = data.unlockedBoardThemes.filter((one) => one !== id);
    if (data.currentBoardTheme === id) data.currentBoardTheme = data.unlockedBoardThemes[0] ?? '';
  }

  saveChosenThemeId(idToPutOn: string): void {
    countAsPlay();
    player.themeData().currentBoardTheme = idToPutOn;
    this.announceBoardTheme();
  }

  /**
   * Gives the player the themes of all events that have opened, and takes back those of events that
   * are over. Called when any event opens, closes or becomes playable.
   */
  updateEventThemes(): void {
    this.startOrEndEventThemes();
    this.announceBoardTheme();
  }

  private startOrEndEventThemes(isGameStart = false): void {
    const place = ({ themeId }: EventTheme) => EVENT_THEMES.indexOf(themeId);
    const events = [...eventThemes.all].sort((a, b) => place(a) - place(b));
    for (const event of events) this.startOrEndEventTheme(event, isGameStart);
  }

  private startOrEndEventTheme(event: EventTheme, isGameStart: boolean): void {
    const { themeId: id, retiredThemeId: retired = '', isStrict = false } = event;
    if (event.isPlayable()) {
      this.lockBoardTheme(retired);
      if (!event.hasChangeTheme || (isGameStart && event.isInviting?.())) {
        this.wearEventTheme(id);
        event.hasChangeTheme = true;
      }
      this.unlockBoardTheme(id);
    } else if (event.isOver() || (isGameStart && isStrict)) {
      this.lockBoardTheme(retired);
      this.lockBoardTheme(id);
    }
  }

  /**
   * Puts on the theme of an event. The theme that was in use moves to the front of the owned ones,
   * because `lockBoardTheme` returns to the first of them.
   */
  private wearEventTheme(id: string): void {
    const data = player.themeData();
    const { currentBoardTheme: worn, unlockedBoardThemes: owned } = data;
    if (owned.includes(worn)) data.unlockedBoardThemes = [...new Set([worn, ...owned])];
    data.currentBoardTheme = id;
  }

  private announceBoardTheme(): void {
    const events = Entry.getManager(EventManager);
    const row = this.boardThemeDataWithId(this.chosenBoardThemeId());
    events?.dispatchEvent(EventName.CHANGE_BOARD_THEME);
    events?.dispatchEvent(EventName.CHANGE_ITEM_BG, row?.GridType);
  }

  // ---- npcs ----

  /** Returns the ids of the NPCs that the player has chosen. */
  chooseNPCIds(): readonly string[] {
    return player.themeData().chosenNPCs;
  }

  /** Returns the picture names of the chosen NPCs, or of all available ones if none is chosen. */
  chosenNPCNames(): string[] {
    const chosen = this.chooseNPCIds();
    if (chosen.length === 0) {
      const offered = this.allNPCThemes.filter(({ themeOpen }) => themeOpen > 0);
      return offered.map(({ themePicture }) => themePicture);
    }
    const all = this.allNPCThemes;
    return chosen.map((id) => all.find((theme) => theme.id === id)?.themePicture ?? '');
  }

  /** Returns the asset path of an NPC's skeleton. It doesn't depend on the board's theme. */
  npcPathWithName(name: string): string {
    const isFirst = !name || name === FIRST_NPC;
    return isFirst ? `gameassets/tasknpcspine-4/${FIRST_NPC}` : `remote/tasknpcspine/${name}`;
  }

  saveChosenNPCIds(idsToShow: readonly string[]): void {
    countAsPlay();
    player.themeData().chosenNPCs = [...idsToShow];
    EventManager.dispatch(EventName.CHANGE_BOARD_NPC);
    this.releaseNotChosenNPCs();
  }

  /** Unloads the pictures of the NPCs that the player hasn't chosen. */
  releaseNotChosenNPCs(): void {
    const chosen = this.chooseNPCIds();
    for (const { id, themePicture: name } of this.allNPCThemes) {
      if (chosen.includes(id) || !name || name === FIRST_NPC) continue;
      Entry.getManager(AssetsManager)?.forceReleaseAsset(this.npcPathWithName(name), 'skeleton');
    }
  }
}

/**
 * Whether every player owns the theme from the start. An empty `receiveWay` means that nobody does.
 */
const isOwnedFromStart = ({ themeOpen, receiveWay }: ThemeRow): boolean =>
  themeOpen > 0 && Number.parseInt(receiveWay, 10) <= 0;
