// Builds all pages that the browser tests play.
import { targets } from '../platforms/targets';
import { buildRelease, buildTarget } from '../run/release';

for (const target of targets) {
  const build = target === 'web' ? buildRelease() : buildTarget(target, { isForStandIn: true });
  if (!(await build)) process.exitCode = 1;
}
