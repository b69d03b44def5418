import { backUp } from './backup';
import { builtPage } from './page';
import { serve } from './serve';
import { runAsSetUp } from './settings';

const [, , command, folder] = process.argv;
if (command === 'backup') await runAsSetUp((settings) => backUp(settings, folder));
else await serve(builtPage);
