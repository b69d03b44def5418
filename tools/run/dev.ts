// npm run dev: serves the game from its sources, and follows their changes.
import { join } from 'node:path';
import { whenToldToEnd } from '../../server/told-to-end';
import { appFolder } from '../content/paths';
import { buildProto, protoFiles, source } from '../proto/build';
import { buildSources } from './builds';
import { Follower } from './follower';

await buildSources();
process.env.STAND_INS ??= '1';
// The page's code comes anew by itself, and the page is loaded again when its server is.
const server = new Follower(join(import.meta.dirname, 'dev-server.ts'), {
  // The boot file is written last, and only when the content has changed, such as the tables with the prices.
  files: [join(appFolder, 'bundle_build.txt'), ...protoFiles().map((name) => join(source, name))],
  prepare: buildProto,
});
whenToldToEnd(() => server.stop());
process.exit(await server.run());
