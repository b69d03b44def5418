import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pbMsg } from '../src/protocol/messages';
import { projectFolder } from './settings';
import { SetupError } from './setup-error';

/**
 * Reads the design tables from the same file that the game loads, so that both sides use the same
 * prices and rewards.
 */
export function readBuiltTables(folder = join(projectFolder, 'build/app')): pbMsg.ClientConfig {
  const read = (path: string) => readFileSync(join(folder, path));
  try {
    // bundle_build.txt names the list of bundles, and this list contains the version of each
    // bundle.
    const list = String(read('bundle_build.txt')).split('|')[4];
    const version = /^gameassets_config\|(\w+)/m.exec(
      String(read(`bundle_infos_${list}.txt`)),
    )?.[1];
    const tables = read(`gameassets_config_${version}/game_config.bin`);
    const digest = createHash('md5').update(tables).digest('hex');
    const index = read(`gameassets_config_${version}/index.json`);
    if (!index.includes(digest)) throw new Error('game_config.bin is incomplete');
    return pbMsg.ClientConfig.decode(tables);
  } catch (error) {
    const reason = (error as Error).message;
    throw new SetupError(
      `The game's tables can't be read (${reason}). Make build/app with "npm run build", or copy it again.`,
    );
  }
}
