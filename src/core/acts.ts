/*
 * A player can use two devices. The record of the device that was played must then win over one
 * that was only opened, so each act of the player is counted here when it happens. Code that adds
 * or spends resources or changes a board counts already. Other acts, such as moving on to the next
 * room, need their own call of `countAsPlay()`.
 */

let acts = 0;
let isCountingPaused = false;

/** Call this when the player has done something that they would miss if it were lost. */
export function countAsPlay(): void {
  if (!isCountingPaused) acts++;
}

/** Returns the number of acts since the page or app was loaded. */
export const actsSinceAppStart = (): number => acts;

/**
 * Runs a function without counting acts in it. Use it for everything that happens without the
 * player's doing: with time, at a start, or because of the server. Code after an `await` in that
 * function counts acts again.
 *
 * Callers that run in every frame pass the arguments `a` and `b` instead of creating a closure.
 */
export function withoutCountingAsPlay<R>(run: () => R): R;
export function withoutCountingAsPlay<A, B, R>(run: (a: A, b: B) => R, a: A, b: B): R;
export function withoutCountingAsPlay<R, T>(run: (a?: T, b?: T) => R, a?: T, b?: T) {
  const before = isCountingPaused;
  isCountingPaused = true;
  try {
    return run(a, b);
  } finally {
    isCountingPaused = before;
  }
}
