/*
 * Shows butterflies on the board by filling in the steps that the shared payload presence leaves
 * open. It builds the icon with its wing movement and countdown, and turns the announcements of
 * rare butterflies and binges into banners.
 */
import { Entry } from '../../core/entry';
import { type Node, type Prefab, tween } from '../../engine';
import { PayloadIcon } from '../common/payload/payload-icon';
import { PayloadPresence } from '../common/payload/payload-presence';
import { ButterFlyController } from './butter-fly-controller';
import { ButterFlyBingeViewController, ButterFlyColorViewController } from './butter-fly-windows';

export class ButterFlyPresence extends PayloadPresence {
  protected readonly event = ButterFlyController.instance;
  protected readonly guides = 'ButterFly';

  protected createIcon(prefab: Prefab): PayloadIcon {
    const { carriers } = this.event;
    // The last argument tells the icon where an item keeps the countdown of its colour butterfly.
    return new PayloadIcon(carriers, prefab, flap, (item) => item.colorButterFlyCountDownInterval);
  }

  protected announceRare(): Promise<void> {
    return Entry.require(ButterFlyColorViewController).showColorfulButterFlyAnimation();
  }

  protected announceBinge(): Promise<void> {
    return Entry.require(ButterFlyBingeViewController).showBingeButterFlyAnimation();
  }

  protected announceBingeEnding(): void {
    Entry.require(ButterFlyBingeViewController).showBingeDisappearAnimation();
  }

  /**
   * The points arrive already doubled by the controller, so they are shown as they are.
   */
  protected override announceRareGain(points: number): void {
    Entry.require(ButterFlyColorViewController).showRareCatch(points);
  }
}

/** Lets the butterfly fold and open its wings again and again, with a rest in between. */
function flap(figure: Node, seconds: number): void {
  // Only the rest grows with `seconds`; the wing beat always takes 0.7 seconds. With `seconds` =
  // 2, a round lasts 3 + 0.3 + 0.4 = 3.7 seconds. The scale returns to 1, so each round starts
  // with open wings.
  tween(figure)
    .delay(1.5 * seconds)
    .to(0.3, { scaleX: 0.45 }, { easing: 'sineInOut' })
    .to(0.4, { scaleX: 1 }, { easing: 'sineInOut' })
    .repeatForever()
    .start();
}
