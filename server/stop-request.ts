import { hasNpmEnded } from './npm-script';

/** By a signal, or with npm. Another Ctrl+C ends the process at once. */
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
