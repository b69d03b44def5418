import '../../src/engine/host/node/environment';
import { options } from './play-options';

// npm run play: plays as one player, or as several with --seeds. Builds for other platforms have to
// be bundled first, which `play-many` does.
await (options.seeds || options.platform ? import('./play-many') : import('./play'));
