import { backUpPlayers } from './backup';
import { serveBuiltPage } from './page';
import { serve } from './serve';
import { runWithSettings } from './settings';

const [, , command, folder] = process.argv;
if (command === 'backup') await runWithSettings((settings) => backUpPlayers(settings, folder));
else await serve(serveBuiltPage);
