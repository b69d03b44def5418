/**
 * Receives errors that must not stop the frame: if a component, timer or touch listener throws,
 * only that call fails. When the game starts, it replaces `report` by a function that writes to the
 * log. Tests replace it by one that makes the test fail.
 */
export const faults = {
  report: (error: unknown, place: string): void => {
    console.error(`${place}:`, error);
  },
};

export const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error);

/**
 * Calls the function, and reports what it throws instead of passing the error on. Code that runs
 * every frame passes the arguments separately, which saves creating a closure each time.
 */
export function callSafely(place: string, call: () => void): void;
export function callSafely<A, B>(place: string, call: (a: A, b: B) => void, a: A, b: B): void;
export function callSafely(
  place: string,
  call: (a?: unknown, b?: unknown) => void,
  a?: unknown,
  b?: unknown,
): void {
  try {
    call(a, b);
  } catch (error) {
    faults.report(error, place);
  }
}
