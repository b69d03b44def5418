import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pbMsg } from '../src/protocol/messages';
import { projectFolder } from './settings';

/** The very bytes that the game gets, so that both sides go by the same prices and rewards. */
export function readBuiltTables(): pbMsg.ClientConfig {
  const read = (path: string) => readFileSync(join(projectFolder, 'build/app', path));
  // The build line names the list of bundles, and that names the version of each.
  const list = String(read('bundle_build.txt')).split('|')[4];
  const version = /^gameassets_config\|(\w+)/m.exec(String(read(`bundle_infos_${list}.txt`)))?.[1];
  return pbMsg.ClientConfig.decode(read(`gameassets_config_${version}/game_config.bin`));
}
