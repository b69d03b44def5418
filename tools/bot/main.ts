import '../../src/engine/host/node/environment';
import { options } from './play-options';

// npm run play: one player, or with --seeds many. Other platforms' builds have to be bundled first.
await (options.seeds || options.platform ? import('./play-many') : import('./play'));
