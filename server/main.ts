import { openPage } from './page';
import { readSettings } from './settings';
import { startServer } from './start-server';

const settings = readSettings(process.env);
const server = await startServer({
  ...settings,
  openPage: (http) => openPage(settings, http),
});
console.log(`The game is open at ${server.address}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => server.close());
}
