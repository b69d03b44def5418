/*
 * Shows the board themes that the player owns and the NPCs to choose from, and passes the choices
 * to `ThemeController`. The two kinds of choice take different paths. A tap on a board card saves
 * at once, and the cards follow when `CHANGE_BOARD_THEME` arrives. A tap on an NPC card changes
 * only `chosenNpcIds`, which is filled on opening and compared with the saved choice on closing.
 */
import { Entry } from '../../../../core/entry';
import { EventName } from '../../../../core/event-name';
import { i18nManager } from '../../../../core/i18n-manager';
import { Atlas, Label, Layout, Node, Prefab, registered, ScrollView } from '../../../../engine';
import { PlayerManager } from '../../../../player/player-manager';
import { BaseView } from '../../../../ui';
import { player } from '../../../model/ports';
import { NPC_CHOICE_LEVEL, ThemeController, type ThemeRow } from '../../../model/theme-controller';
import { BoardCard, NpcCard } from './theme-cards';

const COLUMNS = 3;

@registered('ThemeView')
export class ThemeView extends BaseView {
  private readonly parts = this.needs({
    content: Node,
    people: Node,
    people_note: Label,
    theme_board: Prefab,
    theme_npc: Prefab,
    theme_to_win: Prefab,
    npcs: Atlas,
    boards_scroll: ScrollView,
  });
  private boards: readonly BoardCard[] = [];
  private npcs: readonly NpcCard[] = [];
  /** The choice is saved when the window closes. */
  private chosenNpcIds = new Set<string>();

  override viewPrefabDirectory(): string {
    return 'remote/-views/theme';
  }

  protected override onInit(): void {
    const { people, theme_npc: card, npcs: atlas } = this.parts;
    this.npcs = this.themes.allNPCThemes
      .filter(({ themeOpen }) => themeOpen > 0)
      .map((theme) => this.addCard(people, card, new NpcCard(atlas, theme, this.toggleNpc)));
    this.addEventListener(EventName.CHANGE_BOARD_THEME, () => this.isActive() && this.refresh());
  }

  protected override onOpen(): void {
    this.chosenNpcIds = new Set(this.themes.chooseNPCIds());
    const { people_note: note } = this.parts;
    note.node.active = player.level() < NPC_CHOICE_LEVEL;
    note.string = i18nManager.getLabel('theme_people_later', [NPC_CHOICE_LEVEL]);
    // This must come before the search below, because it brings `boards` up to date. Zero seconds
    // make the ticks appear without a fade.
    this.refresh(0);
    const worn = this.boards.find(({ theme }) => theme.id === this.themes.chosenBoardThemeId());
    if (worn) this.parts.boards_scroll.scrollToNode(worn.node);
  }

  protected override onClose(): void {
    const before = this.themes.chooseNPCIds();
    // Equal sizes aren't enough: with a and b saved and a and c chosen, both have two entries, but
    // b is missing from the set.
    const hasChanged = before.length !== this.chosenNpcIds.size || !before.every(this.isChosenNpc);
    if (hasChanged) this.themes.saveChosenNPCIds([...this.chosenNpcIds]);
    PlayerManager.sync();
  }

  /**
   * Shows a card for each theme that the player owns. Live events can add or remove themes while
   * the window is open.
   */
  private showOwnedThemes(): void {
    const { content, theme_board } = this.parts;
    const owned = this.themes.allBoardThemes.filter(({ id }) =>
      this.themes.isBoardThemeUnlocked(id),
    );
    // Compares the rows by identity and place, so a new order also rebuilds the cards. If nothing
    // differs, the cards stay and their ticks can fade.
    const isShown = (theme: ThemeRow, place: number) => theme === this.boards[place]?.theme;
    if (owned.length === this.boards.length && owned.every(isShown)) return;
    for (const card of this.boards) {
      card.vm_destroy();
      this.removeChildView(card);
    }
    // The list is copied because destroying a node can change `children` during the loop. This
    // also clears the placeholders, which aren't in `boards`.
    for (const node of [...content.children]) node.destroy();
    this.boards = owned.map((theme) =>
      this.addCard(
        content,
        theme_board,
        new BoardCard(theme, ({ id }) => this.chooseBoardTheme(id)),
      ),
    );
    // Fills up the first row only: one owned theme gets two placeholders, three or more get none.
    for (let place = owned.length; place < COLUMNS; place++) {
      content.addChild(this.parts.theme_to_win.instantiate());
    }
    content.component(Layout).updateLayout();
  }

  private addCard<Card extends BoardCard | NpcCard>(field: Node, prefab: Prefab, card: Card): Card {
    const node = prefab.instantiate();
    field.addChild(node);
    this.addChildView(card).bindNode(node);
    return card;
  }

  private refresh(seconds = 0.15): void {
    this.showOwnedThemes();
    const worn = this.themes.chosenBoardThemeId();
    for (const card of this.boards) card.setChosen(card.theme.id === worn, seconds);
    for (const card of this.npcs) card.setChosen(this.chosenNpcIds.has(card.theme.id), seconds);
  }

  private chooseBoardTheme(id: string): void {
    if (id !== this.themes.chosenBoardThemeId()) this.themes.saveChosenThemeId(id);
  }

  private readonly toggleNpc = ({ id }: ThemeRow): void => {
    // At least one NPC stays chosen: tapping the last one leaves the set as it is.
    if (!this.chosenNpcIds.has(id)) this.chosenNpcIds.add(id);
    else if (this.chosenNpcIds.size > 1) this.chosenNpcIds.delete(id);
    this.refresh();
  };

  private readonly isChosenNpc = (id: string): boolean => this.chosenNpcIds.has(id);

  private get themes(): ThemeController {
    return Entry.require(ThemeController);
  }
}
