// npm start [-- --platform NAME [--channel STORE] [--installed]]: builds what has changed, then
// serves the game as players get it. A platform's app runs inside a stand-in of its host.
import { pathToFileURL } from 'node:url';
import { hasNpmEnded } from '../../server/npm-script';
import { buildProtoAndContent } from './builds';
import { readOptions } from './options';
import { buildRelease, buildTarget, builtServerFile } from './release';

const { target, channel, installed } = readOptions();
await buildProtoAndContent();
process.env.STAND_INS ??= '1';
if (target === 'web') {
  if (!(await buildRelease()) || hasNpmEnded()) process.exit(1);
  await import(pathToFileURL(builtServerFile).href);
} else {
  if (!(await buildTarget(target, { isForStandIn: true }))) process.exit(1);
  // Imported only now, because both modules need the message classes, which may just have been
  // built.
  const { runGameServer } = await import('../../server/serve');
  const standInPage = await import('../platforms/stand-in-page');
  if (!installed) standInPage.installLatestBuild(target);
  await runGameServer(() => standInPage.createStandInPage(target, channel));
}
