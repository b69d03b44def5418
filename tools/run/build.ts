// npm run build: makes everything that a hosted server needs, in build/ and dist/.
//
// npm run build -- --platform NAME: makes that platform's app, in build/platforms/NAME/.
import { releases } from '../../content/releases';
import { release } from '../../src/protocol/release';
import { buildProtoAndContent } from './builds';
import { readOptions } from './options';
import { buildRelease, buildTarget } from './release';

const { target } = readOptions();
const build = () => (target === 'web' ? buildRelease() : buildTarget(target));
if (!(await buildProtoAndContent()) || !(await build())) process.exitCode = 1;
else if (release > releases.length) {
  console.log(`Release ${release} is still open. Before players get it, close it: npm run release`);
}
