/*
 * Of two devices that hold the same player, the one that was played wins. So what the player does says so
 * itself: all that passes goods or changes a board counts here, and what does neither, as the next room,
 * counts with a call of its own.
 */

let acts = 0;
let isByItself = false;

/** The player has done something that would be missed. */
export function countAct(): void {
  if (!isByItself) acts++;
}

/** How often that was until now. */
export const actCount = (): number => acts;

/**
 * Runs what comes without the player's doing: with the time, at a start, or from the server. Nothing counts
 * that happens in it; what goes on after an `await` is not in it any more. What runs every frame hands the
 * arguments over instead of making a closure.
 */
export function withoutCountingActs<Result>(run: () => Result): Result;
export function withoutCountingActs<A, B, Result>(run: (a: A, b: B) => Result, a: A, b: B): Result;
export function withoutCountingActs<Result>(
  run: (a?: unknown, b?: unknown) => Result,
  a?: unknown,
  b?: unknown,
): Result {
  const before = isByItself;
  isByItself = true;
  try {
    return run(a, b);
  } finally {
    isByItself = before;
  }
}
