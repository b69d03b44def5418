// Builds all pages that the browser tests play. The content joins them later: other tests change it.
import { targets } from '../platforms/targets';
import { buildRelease, buildScripts } from '../run/release';

for (const target of targets) {
  const build = target === 'web' ? buildRelease() : buildScripts(target, { isForStandIn: true });
  if (!(await build)) process.exitCode = 1;
}
