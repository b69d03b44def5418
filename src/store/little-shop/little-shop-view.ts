import { AudioPath } from '../../core/audio-path';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { TweenUtils } from '../../core/tween-utils';
import {
  Label,
  Node,
  type Point,
  Prefab,
  registered,
  Skeleton,
  type Tween,
  tween,
  uiSound,
} from '../../engine';
import { BaseView } from '../../ui';
import { LittleShopController } from './little-shop-controller';
import { ShopItem } from './shop-item';

/** Seconds by which each card starts to move after the previous one. */
const CARD_INTERVAL = 0.07;

/** The window of the little shop: a kiosk whose goods move up along a winding path. */
@registered('LittleShopView')
export class LittleShopView extends BaseView {
  private readonly parts = this.needs({
    content: Node,
    reward: Prefab,
    keeper: Skeleton,
    timeLayout: Node,
    time_label: Label,
    unlock_icon: Node,
    my_mask: Node,
  });
  /** The cards and their positions, both in the order of the chain. */
  private items: ShopItem[] = [];
  private slots: readonly Point[] = [];
  private motion: Tween | null = null;
  /**
   * Id of the run whose goods are shown. The window closes if another run has begun since, for
   * example while the phone was asleep.
   */
  private runId = '';

  override viewPrefabDirectory(): string {
    return 'remote/-views/littleshop';
  }

  protected override onInit(): void {
    const { content, reward } = this.parts;
    this.slots = content.children.map(({ x, y }) => ({ x, y }));
    this.items = content.children.map((node) =>
      this.addChildView(new ShopItem(reward)).bindNode(node),
    );
    this.addEventListener(EventName.UP_LITTLE_SHOP, () => this.animateAdvance());
    this.eachSecond(() => this.isActive() && this.showTimeOrClose());
  }

  protected override onOpen(): void {
    // Goods that were taken while the window was closed need no animation.
    const { shopData, activityId } = LittleShopController.instance;
    shopData.refreshPage = false;
    this.runId = activityId;
    this.showAllGoods();
    this.showTimeOrClose();
    const popIns = this.items.map(({ node }, index) =>
      tween(node.setScale(0))
        .delay(0.05 * index)
        .to(0.2, { scale: 1 }, { easing: 'backOut' }),
    );
    this.motion = tween(this.node)
      .parallel(...popIns)
      .start();
  }

  /** Shows the goods as they are in the record, without animation. */
  private showAllGoods(): void {
    const { chain } = LittleShopController.instance;
    this.motion?.stop();
    this.parts.my_mask.active = false;
    for (const [index, item] of this.items.entries()) {
      const { x, y } = this.slots[index] as Point;
      const goods = chain[index];
      item.node.setPosition(x, y).setScale(1).active = goods !== undefined;
      if (goods) item.showGoods(goods, index === 0);
    }
  }

  private showTimeOrClose(): void {
    const { activity, activityId } = LittleShopController.instance;
    this.parts.timeLayout.active = activity !== null;
    if (activity && activityId === this.runId) {
      const left = activity.intervalToClose();
      this.parts.time_label.string = TickManager.formatActivityButtonTime(left);
      return;
    }
    tip('UI_national_end');
    this.close();
  }

  /**
   * Animates the change to the next goods: the first card disappears and returns as the last one,
   * the others move up, and a lock falls off.
   */
  private animateAdvance(): void {
    const { shopData, chain } = LittleShopController.instance;
    const [taken, ...others] = this.items;
    const newest = chain.at(-1);
    if (!shopData.refreshPage || !taken || !newest) return;
    shopData.refreshPage = false;
    this.items = [...others, taken];
    this.motion?.stop();
    this.parts.my_mask.active = true;
    void this.parts.keeper.playOnce('Hop', 'NormalIdle1');

    const moves = others.map(({ node }, index) =>
      tween(node)
        .delay(0.1 + CARD_INTERVAL * index)
        .to(0.24, { ...this.slots[index] }, { easing: 'backOut' }),
    );
    const comeBack = tween(taken.node)
      .to(0.2, { scale: 0 }, { easing: 'sineIn' })
      .call(() => taken.showGoods(newest, false))
      .set({ ...this.slots.at(-1) })
      .delay(0.22)
      .to(0.2, { scale: 1 }, { easing: 'backOut' });
    this.motion = tween(this.node)
      .parallel(comeBack, ...moves)
      .call(() => {
        this.showAllGoods();
        this.animateLockFall();
      })
      .start();
  }

  private animateLockFall(): void {
    const { unlock_icon: lock } = this.parts;
    uiSound.play(AudioPath.SFX_OPEN);
    Object.assign(lock, { active: true, angle: 0, opacity: 255 });
    tween(lock)
      .parallel(
        TweenUtils.bezierTo(lock, 0.733, { x: 0, y: 0 }, { x: 140, y: 400 }, { x: 140, y: -1000 }),
        tween(lock).to(0.5, { angle: -100 }).to(0.233, { opacity: 0 }),
      )
      .start();
  }
}
