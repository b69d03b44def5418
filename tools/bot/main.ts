import '../../src/engine/host/node/environment';
import { options } from './play-options';

// npm run play: one player, or with --seeds many.
await (options.seeds ? import('./play-many') : import('./play'));
