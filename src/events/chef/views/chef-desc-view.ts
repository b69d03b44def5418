/*
 * Fills a recipe window for the dish id passed on opening: the dish, its two ingredients, the
 * machine and the cooking time. The sprites are wrapped once at init, and each opening then looks
 * up the recipe and rewrites them together with the labels. One secrecy flag, worked out per
 * opening, decides what the note and both ingredient rows reveal and what a tap on an ingredient
 * does.
 */
import { ItemHelper } from '../../../board/model/item-helper';
import { player } from '../../../board/model/ports';
import { durationWords } from '../../../board/view/duration-words';
import { MergeLineViewController } from '../../../board/view/screens/chain/merge-line-view-controller';
import { Entry } from '../../../core/entry';
import { i18nLabel } from '../../../core/i18n-label';
import { Atlas, Node, type Rect, registered, Sprite } from '../../../engine';
import { BaseView, PLButton, pulseOnce } from '../../../ui';
import { CHEF_ASSETS } from '../chef-windows';
import { ItemIcon } from './item-icon';

/**
 * The recipe of a dish. For a secret recipe, it names only the chains of the ingredients until the
 * player has made the dish.
 */
@registered('ChefDescView')
export class ChefDescView extends BaseView<string> {
  private readonly parts = this.needs({
    title: i18nLabel,
    icon: Sprite,
    res_item_icon: Sprite,
    box: Sprite,
    note: i18nLabel,
    first: PLButton,
    first_item_icon: Sprite,
    first_lock: Node,
    first_name: i18nLabel,
    sec: PLButton,
    sec_item_icon: Sprite,
    sec_lock: Node,
    sec_name: i18nLabel,
    machine: PLButton,
    cook_time: i18nLabel,
    result: PLButton,
    close_btn: Node,
    machines: Atlas,
  });
  private icons!: Readonly<Record<'dish' | 'result' | 'first' | 'sec', ItemIcon>>;

  override viewPrefabDirectory(): string {
    return `${CHEF_ASSETS}/guide`;
  }

  protected override onInit(): void {
    const { icon, res_item_icon, first_item_icon, sec_item_icon } = this.parts;
    this.icons = {
      dish: new ItemIcon(icon),
      result: new ItemIcon(res_item_icon),
      first: new ItemIcon(first_item_icon),
      sec: new ItemIcon(sec_item_icon),
    };
    // These two buttons open nothing: the machine draws attention to the note, and the result to
    // the large dish icon.
    this.parts.machine.onTouchEnd = () => pulseOnce(this.parts.note.node);
    this.parts.result.onTouchEnd = () => pulseOnce(icon.node);
  }

  protected override onOpen(dishId: string): void {
    const { parts, icons } = this;
    // Only the first menu entry for the dish is used. Without one there is nothing to show, so the
    // window closes before any part is filled.
    const [recipe] = ItemHelper.getModelOnMenuById(dishId) ?? [];
    if (!recipe) {
      this.close();
      return;
    }
    // Both conditions are needed: a recipe whose `cookLockornot` isn't 0 is shown in full even if
    // the dish is still undiscovered.
    const isSecret = recipe.cookLockornot === 0 && !player.hasDiscovered(dishId);
    parts.title.string = ItemHelper.itemConfigForId(dishId)?.name ?? '';
    icons.dish.showIfChanged(dishId);
    icons.result.showIfChanged(dishId);
    parts.box.frame = parts.machines.frame(`icon${recipe.cookTool}`);
    parts.cook_time.params = [durationWords(recipe.cookTime)];
    // The label receives a text key, not finished text: with a `cookTool` of 2, the key is
    // `chef_recipe_2` and the machine frame above is `icon2`.
    parts.note.string = isSecret ? 'chef_recipe_secret' : `chef_recipe_${recipe.cookTool}`;
    this.showIngredient('first', recipe.materialOne, isSecret);
    this.showIngredient('sec', recipe.materialTwo, isSecret);
  }

  getCloseBtnRect(): Rect {
    return this.parts.close_btn.worldBounds;
  }

  private showIngredient(place: 'first' | 'sec', itemId: string, isSecret: boolean): void {
    const row = ItemHelper.itemConfigForId(itemId);
    // An item without a config row or chain doesn't stop the window from opening; its name just
    // stays blank.
    const chain = ItemHelper.itemLineConfigForId(row?.ownchain ?? '');
    this.icons[place].showIfChanged(isSecret ? undefined : itemId);
    const button = this.parts[place];
    // Assigned anew on each opening, because the handler captures this dish's ingredient and
    // secrecy. A handler kept from an earlier dish would open the wrong chain.
    button.onTouchEnd = () =>
      isSecret
        ? pulseOnce(this.parts.note.node)
        : Entry.require(MergeLineViewController).showView(itemId);
    this.parts[`${place}_lock`].active = isSecret;
    this.parts[`${place}_name`].string = (isSecret ? chain?.title : row?.name) ?? '';
  }
}
