/**
 * Where an error goes that must not stop the frame: a component, timer or touch listener that
 * throws costs its own step only. Start-up sends these to the log, tests make them fail the test.
 */
export const faults = {
  report: (error: unknown, place: string): void => {
    console.error(`${place}:`, error);
  },
};

/** Runs a callback of the game; what it throws is reported. */
export function guarded(place: string, call: () => void): void {
  try {
    call();
  } catch (error) {
    faults.report(error, place);
  }
}
