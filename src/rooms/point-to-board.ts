import { Entry } from '../core/entry';
import { tip } from '../core/tips-manager';
import { type Node, tween } from '../engine';
import { MainViewController } from '../ui/main/main-view-controller';

/** Shakes a price tag, because the player touched the furniture below it or the row around it. */
export function shakePriceTag(price: Node): void {
  price.angle = 0;
  tween(price)
    .to(0.05, { angle: 5 })
    .to(0.09, { angle: -4 })
    .to(0.07, { angle: 2 })
    .to(0.05, { angle: 0 })
    .start();
}

/**
 * Tells a player who can't pay a price that the NPCs on the board give stars, and points at the way
 * there.
 */
export function explainMissingStars(price: Node): void {
  shakePriceTag(price);
  tip('room_no_stars');
  Entry.require(MainViewController).playBoardEntryHeartbeatAnimation();
}
