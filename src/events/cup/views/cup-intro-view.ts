/*
 * Fills a window with two pages, of which one shows at a time: the rules of a cup and its
 * achievements. Each opening fills both pages for the requested cup and then picks one, and
 * `showPage` switches between them when the toggle group reports a selection. While the window is
 * active, a changed achievement value refills the achievements page for the cup id that `onOpen`
 * stored.
 */
import { showItem } from '../../../board/model/item-sprites';
import { MergeLineViewController } from '../../../board/view/screens/chain/merge-line-view-controller';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import {
  fade,
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  registered,
  Sprite,
  ToggleGroup,
} from '../../../engine';
import { PlayerManager } from '../../../player/player-manager';
import { BaseView, PLButton } from '../../../ui';
import { CupAchieveTaskController } from '../cup-achieve-task-controller';
import type { CupData } from '../cup-data';
import { CupIntroSelectType } from '../cup-define';
import { userCups } from '../user-cup-data-model';
import { CupAchieveRow } from './cup-achieve-row';
import { challengeTokenName, showCupPicture, wiggle } from './show-cup';

export interface CupIntro {
  /** Id of the cup to explain. If omitted, the current cup. */
  readonly cupId?: string;
  /**
   * The page with which the window opens. If omitted, the window opens with the achievements if one
   * of them can be claimed, and otherwise with the rules.
   */
  readonly type?: CupIntroSelectType;
}

/** Explains how a cup is won. A second page shows the cup's achievements. */
@registered('CupIntroView')
export class CupIntroView extends BaseView<CupIntro> {
  private readonly parts = this.needs({
    title: Label,
    trophy: Node,
    about: Label,
    wanted: Node,
    step_1: Label,
    step_2: Label,
    step_3: Label,
    pages: ToggleGroup,
    tasks_dot: Node,
    rules: Node,
    tasks: Node,
    ok_btn: PLButton,
    reward_icon: Prefab,
  });
  private rows: readonly CupAchieveRow[] = [];
  private cupId = '';

  override viewPrefabDirectory(): string {
    return 'remote/-cup/intro';
  }

  protected override onInit(): void {
    const { tasks, ok_btn, reward_icon } = this.parts;
    // The rows are bound once to the nodes that the prefab holds, so their number is fixed here.
    // `fillAchievementsPage` later changes only their content.
    this.rows = tasks.children.map((node) => {
      const row = this.addChildView(new CupAchieveRow(reward_icon));
      row.bindNode(node);
      return row;
    });
    this.parts.pages.node.on('selected', this.showPage, this);
    ok_btn.onTouchEnd = () => this.close();
    // An inactive window can skip the update, because `onOpen` fills the page again.
    this.addEventListener(EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE, () => {
      if (this.isActive()) this.fillAchievementsPage();
    });
  }

  protected override onOpen({ cupId = userCups().curCupId, type }: CupIntro): void {
    const { parts } = this;
    const cup = userCups().getCupData(cupId);
    if (!cup) throw new Error(`The cup's rules were opened for the unknown cup "${cupId}".`);
    this.cupId = cupId;
    this.fillRulesPage(cup);
    this.fillAchievementsPage();
    const { TASK, LEVEL } = CupIntroSelectType;
    // `tasks_dot` is read here, so `fillAchievementsPage` must run first. Otherwise the choice
    // would follow the dot of the cup that was shown before. `??` also keeps a passed type whose
    // number is 0.
    parts.pages.selectedIndex = type ?? (parts.tasks_dot.active ? TASK : LEVEL);
    this.showPage();
    // Rules that are read while the cup is still `new` don't count as shown, so the flag waits for
    // an opening in a later state. Once it is set, further openings save nothing.
    if (cup.hadShowRule || cup.state === 'new') return;
    cup.hadShowRule = true;
    PlayerManager.sync();
  }

  private showPage(): void {
    const { rules, tasks, pages, trophy } = this.parts;
    tasks.active = pages.selectedIndex === CupIntroSelectType.TASK;
    rules.active = !tasks.active;
    fadeInNewContent(tasks.active ? tasks : rules);
    if (rules.active) wiggle(trophy, 0.3);
  }

  private fillRulesPage(cup: CupData): void {
    const { title, trophy, about, wanted, step_1, step_2, step_3 } = this.parts;
    showCupPicture(trophy, cup.cupId);
    title.string = i18nManager.getLabel(cup.model.name);
    about.string = i18nManager.getLabel(cup.model.instruction);
    step_1.string = i18nManager.getLabel('cup_step_1', [challengeTokenName(cup)]);
    step_2.string = i18nManager.getLabel('cup_step_2', [challengeTokenName(cup)]);
    // A cup that was taken before and is now `challenging` or `lost` gets the text for a repeat.
    // While its state is `won`, the normal text stays.
    const isAgain = cup.isCupTaken && cup.state !== 'won';
    step_3.string = i18nManager.getLabel(isAgain ? 'cup_step_3_again' : 'cup_step_3');
    // Tiles pair with the final task's items by index. With two items and three tiles, the third
    // tile is hidden; without a final task, all of them are.
    for (const [index, tile] of wanted.children.entries()) {
      const itemId = cup.finalTask?.taskItems[index];
      tile.active = itemId !== undefined;
      if (!itemId) continue;
      showItem(tile.child('icon').component(Sprite), itemId);
      tile.component(PLButton).onTouchEnd = () =>
        Entry.require(MergeLineViewController).showView(itemId);
    }
  }

  private fillAchievementsPage(): void {
    const all = CupAchieveTaskController.instance.achievementsOf(this.cupId);
    const canClaim = all.some(({ state }) => state === 'claimable');
    fade(this.parts.tasks_dot, canClaim);
    // A row beyond the end of the list gets `undefined` instead of an achievement.
    for (const [index, row] of this.rows.entries()) row.setAchievement(this.cupId, all[index]);
  }
}
