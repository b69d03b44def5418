import { hasNpmEnded } from './npm-script';

/**
 * Calls `end` when the process receives a signal to stop, or when the npm process that started it
 * has ended. A second Ctrl+C ends the process at once.
 */
export function onStopRequest(end: () => void): void {
  let isTold = false;
  const tell = () => {
    clearInterval(watch);
    if (!isTold) end();
    isTold = true;
  };
  const watch = setInterval(() => hasNpmEnded() && tell(), 500);
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, tell);
}
