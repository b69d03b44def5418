// Builds the pages that the browser tests open, still without content: each test adds that itself,
// because other tests change it.
import { targets } from '../platforms/targets';
import { buildRelease, buildScripts } from '../run/release';

for (const target of targets) {
  const build = target === 'web' ? buildRelease() : buildScripts(target, { isForStandIn: true });
  if (!(await build)) process.exitCode = 1;
}
