import type { BaseItem } from '../../../board/model/base-item';
import { BoardType } from '../../../board/model/game-board-define';
import { GameBoardView } from '../../../board/view/game-board-view';
import { boardViewHooks, type CellIcon, cellIcons } from '../../../board/view/ports';
import type { Scope } from '../../../core/port';
import { TickManager } from '../../../core/tick-manager';
import { Label, type Node, type Prefab, ProgressBar, tween, tweens } from '../../../engine';
import type { BoardPresence } from '../../common/show-while-open';
import { isBottle, isEmptyBottle, isFullBottle } from '../bottles';

/**
 * One turn of the circling fireflies. It takes longer than the second between two updates, so that
 * they never stop while they are shown.
 */
const TURN = { seconds: 2, degrees: -140 };

const isHost = ({ payload }: BaseItem): boolean => payload.firefly?.inEvent ?? false;
const isLit = (item: BaseItem): boolean => isHost(item) || isFullBottle(item);

/**
 * Draws on the cells of the board how full the bottle is, and the fireflies that circle a full
 * bottle or a producer with a swarm.
 */
export class FireflyCellIcon implements BoardPresence, CellIcon {
  private prefab!: Prefab;

  install(scope: Scope, prefab: Prefab): void {
    this.prefab = prefab;
    const refresh = () => GameBoardView.findByType(BoardType.MAIN)?.refresh();
    scope.defer(refresh);
    scope.add(cellIcons, this);
    scope.add(boardViewHooks.hasOwnLight, isLit);
    scope.add(boardViewHooks.hidesDetail, isBottle);
    refresh();
  }

  isShownOn(item: BaseItem): boolean {
    return isEmptyBottle(item) || isLit(item);
  }

  create(): Node {
    return this.prefab.instantiate();
  }

  update(node: Node, item: BaseItem): void {
    const [light, progress, time] = [
      node.child('light'),
      node.child('progress'),
      node.child('time'),
    ];
    light.active = isLit(item);
    progress.active = isEmptyBottle(item);
    time.active = isHost(item);
    if (light.active) {
      tweens.stopAllOf(light);
      tween(light).by(TURN.seconds, { angle: TURN.degrees }).start();
    }
    if (progress.active) {
      const { customValue, itemConfig } = item;
      progress.child('level').component(ProgressBar).progress = customValue / itemConfig.useResnum;
      progress.child('count').component(Label).string = `${customValue}/${itemConfig.useResnum}`;
    }
    if (time.active) {
      const left = Math.ceil((item.payload.firefly?.eventEndTime ?? 0) - TickManager.timestamp);
      const seconds = String(left % 60).padStart(2, '0');
      time.child('left').component(Label).string = `${Math.floor(left / 60)}:${seconds}`;
    }
  }
}
