import { slot } from '../core/port';

/** What the view framework needs from higher layers. */
export const viewPorts = slot('viewPorts', {
  /** Sends an event to analytics at once. */
  report: (_event: string, _parameters: Readonly<Record<string, string>>): void => {},
});
