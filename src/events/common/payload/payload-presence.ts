import { LANDING_SECONDS } from '../../../activities/entrances/event-strip-card';
import type { BaseItem } from '../../../board/model/base-item';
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
import { preloadSounds } from '../../../ui';
import { listen } from '../listen';
import { eventPorts } from '../ports';
import type { BoardPresence } from '../show-while-open';
import { PayloadForm } from './carriers';
import type { PayloadEventController } from './payload-event-controller';
import type { GuidePrefix } from './payload-feature';
import type { PayloadIcon } from './payload-icon';

/** Seconds until the new item of a merge has come to rest. */
const MERGE = 0.45;

/**
 * Shows on the board what happens to the event points that items carry, with icons, banners and
 * guides. When its methods are called, the record has already changed.
 */
export abstract class PayloadPresence implements BoardPresence {
  protected abstract readonly event: PayloadEventController;
  protected abstract readonly guides: GuidePrefix;
  protected icon!: PayloadIcon;

  protected abstract createIcon(prefab: Prefab): PayloadIcon;
  protected abstract announceRare(): Promise<void>;
  protected abstract announceBinge(): Promise<void>;
  protected abstract announceBingeEnding(): void;
  protected announceRareGain(_points: number): void {}

  /** Overrides must call this method first. */
  install(scope: Scope, prefab: Prefab): void {
    const { hooks, settings } = this.event;
    // This sound plays when the points arrive at the pass.
    preloadSounds(AudioPath.BUTTERFLY_ADD);
    this.icon = this.createIcon(prefab);
    scope.defer(refreshBoards);
    scope.add(cellIcons, this.icon);
    refreshBoards();

    scope.add(hooks.born, ({ item }, form) => {
      if (item) void this.introducePayload(item, form);
    });
    scope.add(hooks.collected, ({ points, isRare }) => {
      if (isRare) this.announceRareGain(points);
      else timers.delay(LANDING_SECONDS, () => GuideTrigger.run(`${this.guides}CollectChecker`));
    });
    scope.add(hooks.bingeEnding, () => this.announceBingeEnding());
    listen(scope, settings.bingeComeEvent, () => void this.announceAndExplainBinge());
    listen(scope, settings.bingeOverEvent, () => {
      if (this.event.binge.isInBinge) return;
      // This guide tells the player to hurry during a binge, so it is useless after the end of the
      // binge.
      GuideManager.instance.finishGuideById(checkerGuides[`${this.guides}BingeChecker`]);
      if (eventPorts.isBoardWatched()) tip('event_binge_over');
    });
    listen(
      scope,
      settings.typeChangedEvent,
      (vector?: Point) => vector && this.showRareTurningNormal(vector),
    );
  }

  /** The icon of rare event points appears on the item only after the banner that announces them. */
  private async introducePayload(item: BaseItem, form: PayloadForm): Promise<void> {
    const isRare = form === PayloadForm.Rare;
    if (isRare) this.icon.awaited.add(item);
    await timers.sleep(MERGE);
    if (isRare && eventPorts.isBoardWatched()) await this.announceRare();
    if (this.icon.awaited.delete(item)) refreshBoards();
    GuideTrigger.run(`${this.guides}AppearChecker`);
  }

  private async announceAndExplainBinge(): Promise<void> {
    await this.announceBinge();
    GuideTrigger.run(`${this.guides}BingeChecker`);
  }

  private showRareTurningNormal(vector: Point): void {
    const view = GameBoardView.getCurBoard();
    const grid = view?.boardData.gameBoard.gridAt(vector);
    if (!view || !grid?.item || this.event.carriers.carriedFormOf(grid.item) !== PayloadForm.Rare)
      return;
    // While the player drags the item, or while it is moving, its cell is empty on the screen and
    // needs no effect.
    const isThere = view.cellOf(grid).itemView.shownItem === grid.item;
    if (isThere) view.animationLayer.playEffect('merge', grid.center);
    // Refreshes the board a frame later, when the item's rare points have become normal ones. The
    // effect hides the change of the icon, and the item panel offers the item for sale again.
    view.delayCall(0, () => {
      view.refresh();
      if (view.selectItem === grid) view.selectBoardGrid(grid);
    });
  }
}

function refreshBoards(): void {
  for (const type of BoardController.boardDatas.keys()) GameBoardView.findByType(type)?.refresh();
}
