import { runGameServer } from '../../server/serve';
import { serveDevPage } from './dev-page';

// Ctrl+C reaches this process twice: from the terminal and from `tsx watch`. The second signal must
// not end the process before the server has closed.
process.on('SIGINT', () => {});
await runGameServer(serveDevPage);
