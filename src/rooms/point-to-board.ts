import { Entry } from '../core/entry';
import { tip } from '../core/tips-manager';
import { type Node, tween } from '../engine';
import { MainViewController } from '../ui/main/main-view-controller';

/** The player has touched what it belongs to. */
export function shake(price: Node): void {
  price.angle = 0;
  tween(price)
    .to(0.05, { angle: 5 })
    .to(0.09, { angle: -4 })
    .to(0.07, { angle: 2 })
    .to(0.05, { angle: 0 })
    .start();
}

/** Stars come from the npcs on the board: who lacks them learns where to go. */
export function showStarsAreMissing(price: Node): void {
  shake(price);
  tip('room_no_stars');
  Entry.require(MainViewController).playBoardEntryHeartbeatAnimation();
}
