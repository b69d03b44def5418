// npm start [-- --platform NAME [--channel STORE] [--installed]]: builds what is stale, then serves the
// game as players get it; a platform's build inside the stand-in of its host.
import { pathToFileURL } from 'node:url';
import { hasNpmEnded } from '../../server/npm-script';
import { buildProtoAndContent } from './builds';
import { readOptions } from './options';
import { buildRelease, buildTarget, builtServer } from './release';

const { target, channel, installed } = readOptions();
await buildProtoAndContent();
process.env.STAND_INS ??= '1';
if (target === 'web') {
  if (!(await buildRelease()) || hasNpmEnded()) process.exit(1);
  await import(pathToFileURL(builtServer).href);
} else {
  if (!(await buildTarget(target, { isForStandIn: true }))) process.exit(1);
  // Both need the messages, which may only just have been built.
  const { serve } = await import('../../server/serve');
  const { installApp, standInPage } = await import('../platforms/stand-in-page');
  if (!installed) installApp(target);
  await serve(() => standInPage(target, channel));
}
