// Runs a program as main.mjs does, and tells the process that follows it what it is made from.
import { register } from 'tsx/esm/api';

register({ onImport: (url) => process.connected && process.send(url) });
process.once('disconnect', () => process.kill(process.pid, 'SIGTERM'));
process.channel.unref();
await import(process.argv[2]);
