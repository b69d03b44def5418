/*
 * Plays a timed celebration for one cup: the trophy flies up and lands with sound, vibration and
 * confetti, then the ribbon with its name follows. `onOpen` sets the starting poses and hands all
 * tweens to `play` together, so their order comes from the delays and not from one tween waiting
 * for another.
 */
import { AudioPath } from '../../../core/audio-path';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered, tween, uiSound } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../../ui/reward/celebration';
import { vibration } from '../../../ui/settings/vibration';
import { userCups } from '../user-cup-data-model';
import { showCupPicture } from './show-cup';

/** Seconds of three steps: the trophy rises, lands on its stand, and gets its name. */
const RISE = 0.5;
const LAND = 0.18;
const NAME = 0.3;

/** Celebrates a cup that was won. The player already owns everything that it shows. */
@registered('GetCupView')
export class GetCupView extends BaseView<{ readonly cupId: string }> {
  private readonly parts = this.needs({
    rays: Node,
    trophy: Node,
    confetti: Node,
    ribbon: Node,
    cup_name: Label,
    ok_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-cup/getcupview';
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen({ cupId }: { readonly cupId: string }): void {
    const { rays, trophy, confetti, ribbon, cup_name, ok_btn } = this.parts;
    this.stopMotions();
    showCupPicture(trophy, cupId);
    cup_name.string = i18nManager.getLabel(userCups().getCupData(cupId)?.model.name ?? '');
    uiSound.play(AudioPath.CUP_UP);
    // `setScale` and `setPosition` act while the tween is being built, so the trophy is small and
    // low before it moves. It overshoots to y 120 and scale 1.12, then comes to rest after 0.5 +
    // 0.18 = 0.68 seconds.
    const arrival = tween(trophy.setScale(0.2).setPosition(0, -200))
      .to(RISE, { y: 120, scale: 1.12 }, { easing: 'sineOut' })
      .to(LAND, { y: 0, scale: 1 }, { easing: 'sineIn' })
      .call(() => {
        uiSound.play(AudioPath.HID_TAI);
        vibration.play('medium');
        throwConfetti(confetti);
      });
    // The ribbon starts to grow after 0.5 + 0.18 + 0.3 = 0.98 seconds, which is 0.3 after the
    // landing. Until then, scale 0 keeps it invisible.
    const title = tween(ribbon.setScale(0))
      .delay(RISE + LAND + NAME)
      .call(() => uiSound.play(AudioPath.TITLE_SHOW))
      .to(0.3, { scale: 1 }, { easing: 'backOut' });
    this.play(
      turnRaysTween(rays),
      arrival,
      title,
      popUpAndPulseTween(ok_btn.node, RISE + LAND + NAME),
    );
  }
}
