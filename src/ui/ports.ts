import { slot } from '../core/port';

/** What the view framework asks of the floors above it. */
export const viewPorts = slot('viewPorts', {
  /** Counts an event for analytics, and sends it at once. */
  report: (_event: string, _parameters: Readonly<Record<string, string>>): void => {},
});
