import '../../src/engine/host/node/environment';
import { options } from './play-options';

// npm run play: one player, or with --seeds many. Other platforms' builds have to be bundled first.
if (options.browser) await import('./page/play');
else await (options.seeds || options.platform ? import('./play-many') : import('./play'));
