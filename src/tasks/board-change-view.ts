import { BoardType } from '../board/model/game-board-define';
import { SDKManager } from '../platform/sdk-manager';
import { ChildView, PLButton } from '../ui';
import type { EventBoard } from './ports';
import { eventBoards } from './ports';

/** The way from the main board to that of an event, there while one is open. */
export class BoardChangeView extends ChildView {
  private readonly buttons = this.needs({ cup: PLButton, chef: PLButton });

  constructor(private readonly boardType: BoardType) {
    super();
  }

  protected override onInit(): void {
    this.buttons.cup.onTouchEnd = () => {
      SDKManager.Analytics.trackEvent('mainboard_shift_click').flush();
      eventBoards.cup.enter();
    };
    this.buttons.chef.onTouchEnd = () => eventBoards.chef.enter();
  }

  /** The cup comes before the kitchen. */
  updateView(): void {
    const { cup, chef } = eventBoards;
    const open = [cup, chef].find((board) => board.isOpen());
    const target: EventBoard | undefined = this.boardType === BoardType.MAIN ? open : undefined;
    this.node.active = target !== undefined;
    this.buttons.cup.node.active = target === cup;
    this.buttons.chef.node.active = target === chef;
  }
}
