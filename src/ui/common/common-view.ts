/*
 * Fills the dialog anew from a `Tip` at each opening, because one view serves all questions. The
 * green button goes to the controller's `confirm`, while `BaseView` already connects `close_btn`
 * to `close`.
 */
import { Label, registered } from '../../engine';
import { BaseView } from '../base-view';
import { PLButton } from '../pl-button';
import type { CommonViewController, Tip } from './common-view-controller';

/** A message with one button. */
@registered('CommonView')
export class CommonView extends BaseView<Tip> {
  declare viewController: CommonViewController;

  private readonly parts = this.needs({
    message: Label,
    green_btn: PLButton,
    green_label: Label,
    close_btn: PLButton,
  });
  private usualLabel = '';

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/common';
  }

  protected override onInit(): void {
    // Kept before `onOpen` first overwrites the label, so that a later `Tip` without a button text
    // gets the prefab's text back.
    this.usualLabel = this.parts.green_label.string;
    this.parts.green_btn.onTouchEnd = () => this.viewController.confirm();
  }

  protected override onOpen({ tip, greenBtnText, hasNoClose }: Tip): void {
    this.parts.message.string = tip;
    this.parts.green_label.string = greenBtnText || this.usualLabel;
    this.parts.close_btn.node.active = !hasNoClose;
  }
}
