import type { GameItemInfoView } from '../../board/view/panel/game-item-info-view';
import { curBoardViewController } from '../../board/view/screens/current-board';
import {
  fade,
  Label,
  Node,
  random,
  registered,
  stage,
  type Tween,
  tween,
  tweens,
  uiSound,
} from '../../engine';
import { turnRaysTween } from '../../ui/reward/celebration';
import type { Banner } from './event-banner-view-controller';
import { EventView } from './event-view';

/** Seconds that a banner without a button stays on the screen. */
const BANNER_SECONDS = 1.6;

/**
 * Lets a banner pop up, stay for a moment and rise away, while play continues below. If the prefab
 * has a close button, the banner stays until the player taps it.
 */
@registered('EventBannerView')
export class EventBannerView extends EventView<Banner> {
  private readonly parts = this.needs({ banners: Node });
  private covered: GameItemInfoView | undefined;

  protected override onOpen({ name, sound, amount, labels }: Banner): void {
    this.stopMotions();
    this.restoreItemPanel();
    const { banners } = this.parts;
    const button = this.getNodeWithName('close_btn');
    if (!button) this.coverItemPanel();
    const banner = banners.find(name);
    if (!banner) throw new Error(`${this.viewPrefabPath} has no banner "${name}".`);
    for (const one of banners.children) if (one !== banner) fade(one, false);
    for (const [path, text] of Object.entries({ amount: `+${amount}`, ...labels })) {
      const label = banner.find(path)?.getComponent(Label);
      if (label) label.string = text;
    }
    const rays = banner.find('rays');
    const flock = banner.find('flock')?.children ?? [];
    const entry = popUp(banner);
    this.play(
      button ? showButtonAfter(entry, button) : this.riseAndCloseAfter(entry),
      ...flock.map(rise),
    );
    if (rays) this.play(turnRaysTween(rays));
    if (sound) uiSound.play(sound);
  }

  protected override onClose(): void {
    this.restoreItemPanel();
  }

  /**
   * Moves the banner over the item panel below the board, the only place where it hides neither a
   * cell nor the button that leads back.
   */
  private coverItemPanel(): void {
    const panel = curBoardViewController()?.view?.bottomView;
    if (!panel) return;
    this.covered = panel.gameItemInfoView;
    const { y, scale } = panel.node;
    this.parts.banners.setPosition(this.covered.node.x * scale, y).setScale(scale);
    this.covered.setHiddenByMessage(true);
  }

  private restoreItemPanel(): void {
    if (this.covered?.isValid()) this.covered.setHiddenByMessage(false);
    this.covered = undefined;
  }

  private riseAndCloseAfter(entry: Tween): Tween {
    return entry
      .delay(BANNER_SECONDS)
      .call(() => this.restoreItemPanel())
      .to(0.5, { y: 100, opacity: 0 }, { easing: 'sineOut' })
      .call(() => this.close());
  }
}

function popUp(banner: Node): Tween {
  // This banner may still be visible, or rising away, from an earlier message.
  tweens.stopAllOf(banner);
  if (!banner.wasVisibleLastFrame)
    Object.assign(banner.setPosition(0, 0).setScale(0.4), { opacity: 255 });
  banner.active = true;
  return tween(banner)
    .to(0.1, { y: 0, scale: 1.1, opacity: 255 })
    .to(0.1, { scale: 0.95 })
    .to(0.1, { scale: 1 });
}

/**
 * Shows the button a moment after the banner, because the finger that has just merged may already
 * be moving to the next item.
 */
function showButtonAfter(entry: Tween, button: Node): Tween {
  button.active = false;
  return entry.delay(0.3).call(() => fade(button, true));
}

/**
 * Returns a tween in which a figure flies from the banner at the bottom of the screen to above the
 * top. Each figure takes a different path.
 */
function rise(flyer: Node, index: number, { length }: readonly Node[]): Tween {
  const { width, height } = stage.size;
  const x = ((index + random.next()) / length - 0.5) * width;
  const sway = (random.next() - 0.5) * 360;
  return tween(flyer.setPosition(x, -320))
    .delay(random.next() * 0.7)
    .bezierTo(
      1.3 + random.next() * 0.4,
      { x: x + sway, y: height / 2 },
      { x: x - sway / 3, y: height * 1.2 },
    );
}
