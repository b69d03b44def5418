/**
 * Where an error goes that must not stop the frame: a component, timer or touch listener that
 * throws costs its own step only. Start-up sends these to the log, tests make them fail the test.
 */
export const faults = {
  report: (error: unknown, place: string): void => {
    console.error(`${place}:`, error);
  },
};

export const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error);

/**
 * Runs a callback of the game; what it throws is reported. What runs every frame hands the
 * arguments over instead of making a closure each time.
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
