/*
 * Plays one timed sequence for an order's progress: the plate slides in, diamonds fly to the pig,
 * the number rolls up, and everything leaves again after about 3.8 seconds. The number starts no
 * higher than the savings that the view controller remembers from the last showing, and closing
 * stores the current savings there for the next one. A tap ends the sequence early and opens the
 * bank's window.
 */
import { isInBoard } from '../../activities/pages';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import {
  Label,
  type Node,
  registered,
  rollNumber,
  Skeleton,
  type Tween,
  tween,
  uiSound,
} from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { BankController } from './bank-controller';
import { type BankProgress, BankTriggerType } from './bank-define';
import type { BankFloatingWindowController } from './bank-floating-window-controller';
import { BankViewController } from './bank-view-controller';
import { flyDiamonds, getPigHitSpine, getPigSpine } from './pig';

const out = { easing: 'sineOut' } as const;
const back = { easing: 'backOut' } as const;

/**
 * Swells the node to 1.25 and then shrinks it to nothing, which takes 0.3 seconds after the delay.
 */
const shrinkAway = (node: Node, delay = 0): Tween =>
  tween(node).delay(delay).to(0.2, { scale: 1.25 }, out).to(0.1, { scale: 0 });

/**
 * A small window that slides in from the left edge, counts up the savings, and slides out again.
 */
@registered('BankFloatingWindow')
export class BankFloatingWindow extends BaseView<BankProgress> {
  declare viewController: BankFloatingWindowController;
  private readonly parts = this.needs({
    float_bg: PLButton,
    savings_label: Label,
    piggy_bank_icon: Skeleton,
  });
  private sequence: Tween | null = null;

  override viewPrefabDirectory(): string {
    return 'remote/-bank/bankview/prefab';
  }

  protected override onInit(): void {
    this.parts.float_bg.onTouchEnd = () => {
      this.close();
      Entry.require(BankViewController).displayView(BankTriggerType.TASK);
    };
  }

  protected override onOpen({ savingValue, startPosition }: BankProgress): void {
    const { float_bg, savings_label: label, piggy_bank_icon: pig } = this.parts;
    const plate = float_bg.node;
    const holder = pig.node.parent ?? pig.node;
    // A sequence left from an earlier opening would keep moving the same nodes and finally close
    // the window.
    this.sequence?.stop();
    plate.x = -plate.width;
    holder.scale = 0;
    label.node.scale = 0;
    // After a purchase, the savings can be lower than the number that the window showed last.
    label.string = String(Math.min(this.viewController.savingValue, savingValue));
    pig.play(0, getPigSpine(), true);
    uiSound.play(AudioPath.PACK_STAGE_CLAIM);
    uiSound.play(AudioPath.PACK_STAGE_MOVE);

    this.sequence = tween(plate)
      .to(0.2, { x: 0 }, out)
      .call(() => {
        // The player may have left the board meanwhile.
        if (isInBoard()) flyDiamonds(startPosition, pig.node);
      })
      .to(0.13, { x: -10 }, out)
      .parallel(
        tween(holder).to(0.4, { scale: 1 }, back),
        tween(label.node).to(0.4, { scale: 1 }, back),
      )
      .delay(0.2)
      .call(() => {
        // Comes 0.73 seconds after the diamonds took off. The savings are read only now, so orders
        // delivered meanwhile count too. If the window last showed 40 and this order raised the
        // savings from 45 to 60, the number rolls from 40 to 60.
        void pig.playOnce(getPigHitSpine(), getPigSpine());
        rollNumber(label, BankController.instance.bankValue);
      })
      .delay(2)
      .parallel(shrinkAway(holder), shrinkAway(label.node, 0.2))
      .to(0.2, { x: 0 }, out)
      .to(0.13, { x: -plate.width * 1.2 }, { easing: 'sineIn' })
      .call(() => this.close())
      .start();
  }

  protected override onClose(): void {
    // Matters when a tap closes the window midway, because the remaining steps would otherwise
    // still run.
    this.sequence?.stop();
    // Stores the real savings and not the number on the label, which may not have finished
    // rolling.
    this.viewController.savingValue = BankController.instance.bankValue;
  }
}
