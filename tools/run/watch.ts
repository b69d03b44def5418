import { hasNpmEnded } from '../../server/npm-script';

/**
 * Turns this process into `tsx watch`, which runs `program`. It restarts the program, even after a
 * failure, when a file changes that the program has imported or that is in `paths`. All paths are
 * relative to the current folder.
 */
export async function watchProgram(program: string, paths: readonly string[]): Promise<void> {
  const includes = paths.flatMap((path) => ['--include', path]);
  process.argv.splice(2, Infinity, 'watch', '--clear-screen=false', ...includes, program);
  const timer = setInterval(() => {
    if (!hasNpmEnded()) return;
    clearInterval(timer);
    process.kill(process.pid, 'SIGTERM');
  }, 500);
  await import(import.meta.resolve('tsx/cli'));
}
