/*
 * Runs the game server, or backs up players when the command line asks.
 */
import { backUpPlayers } from './backup';
import { createBuiltPageHandler } from './page';
import { runGameServer } from './serve';
import { runWithEnvSettings } from './settings';

const [, , command, folder] = process.argv;
// Any other command, or none, starts the server.
if (command === 'backup') await runWithEnvSettings((settings) => backUpPlayers(settings, folder));
else await runGameServer(createBuiltPageHandler);
