import { BoardController } from '../../../board/model/board-controller';
import { GameBoardView } from '../../../board/view/game-board-view';
import { cellIcons } from '../../../board/view/ports';
import { AudioPath } from '../../../core/audio-path';
import type { Scope } from '../../../core/port';
import { tip } from '../../../core/tips-manager';
import { type Point, type Prefab, timers } from '../../../engine';
import { checkerGuides } from '../../../guide/guide-defines';
import { GuideManager } from '../../../guide/guide-manager';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { prepareSounds } from '../../../ui';
import { listen } from '../listen';
import { eventPorts } from '../ports';
import type { BoardPresence } from '../show-while-open';
import { Form } from './carriers';
import type { Gain, PayloadEventController } from './payload-event-controller';
import type { GuidePrefix } from './payload-feature';
import type { PayloadIcon } from './payload-icon';

/** Seconds in which the item of a merge comes to rest, and in which points reach the strip. */
const MERGE = 0.45;
const FLIGHT = 1.2;

/** A payload event on the board: icons, banners and guides. The rules have always acted already. */
export abstract class PayloadPresence implements BoardPresence {
  protected abstract readonly event: PayloadEventController;
  protected abstract readonly guides: GuidePrefix;
  protected icon!: PayloadIcon;

  protected abstract createIcon(prefab: Prefab): PayloadIcon;
  protected abstract announceRare(): Promise<void>;
  protected abstract announceBinge(): Promise<void>;
  protected abstract announceBingeEnding(): void;
  protected onRareCollected(_points: number): void {}

  /** An override calls this first. */
  install(scope: Scope, prefab: Prefab): void {
    const { hooks, settings } = this.event;
    // The points land with it.
    prepareSounds(AudioPath.BUTTERFLY_ADD);
    this.icon = this.createIcon(prefab);
    scope.defer(refreshBoards);
    scope.add(cellIcons, this.icon);
    refreshBoards();

    scope.add(hooks.born, (_, form) => void this.onBorn(form));
    scope.add(hooks.collected, (gain) => this.onCollected(gain));
    scope.add(hooks.bingeEnding, () => this.announceBingeEnding());
    listen(scope, settings.bingeComeEvent, () => void this.onBingeCome());
    listen(scope, settings.bingeOverEvent, () => {
      if (this.event.binge.isInBinge) return;
      // It tells the player to hurry.
      GuideManager.instance.finishGuideById(checkerGuides[`${this.guides}BingeChecker`]);
      if (eventPorts.isBoardWatched()) tip('event_binge_over');
    });
    listen(
      scope,
      settings.typeChangedEvent,
      (vector?: Point) => vector && this.onTurnedNormal(vector),
    );
  }

  private async onBorn(form: Form): Promise<void> {
    await timers.sleep(MERGE);
    if (form === Form.Rare && eventPorts.isBoardWatched()) await this.announceRare();
    GuideTrigger.run(`${this.guides}AppearChecker`);
  }

  private onCollected({ points, isRare }: Gain): void {
    if (isRare) this.onRareCollected(points);
    else timers.delay(FLIGHT, () => GuideTrigger.run(`${this.guides}CollectChecker`));
  }

  private async onBingeCome(): Promise<void> {
    await this.announceBinge();
    GuideTrigger.run(`${this.guides}BingeChecker`);
  }

  private onTurnedNormal(vector: Point): void {
    const view = GameBoardView.getCurBoard();
    const grid = view?.boardData.gameBoard.gridAt(vector);
    if (!view || !grid?.item || this.event.carriers.formOf(grid.item) !== Form.Rare) return;
    // While it is held or on its way no mark is seen on it.
    const isThere = view.cellOf(grid).itemView.shown === grid.item;
    if (isThere) view.animationLayer.play('merge', grid.center);
    // Once the payload has turned: the sparks hide the change, and the panel offers its sale again.
    view.delayCall(0, () => {
      view.refresh();
      if (view.selectItem === grid) view.selectBoardGrid(grid);
    });
  }
}

function refreshBoards(): void {
  for (const type of BoardController.boardDatas.keys()) GameBoardView.of(type)?.refresh();
}
