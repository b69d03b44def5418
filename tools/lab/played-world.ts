import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cacheKey } from '../content/cache';
import { projectFolder } from '../content/paths';

/** What a player's phone and the server have stored at one moment. */
export interface PlayedWorld {
  /** Milliseconds since 1970. */
  readonly time: number;
  readonly stored: ReadonlyMap<string, Uint8Array>;
  /** The texts in the phone's storage, by name. */
  readonly texts: ReadonlyMap<string, string>;
}

export interface Career {
  readonly seed: string;
  readonly days: string;
  readonly temperament: string;
  readonly events?: string;
  /** Lessons that the player hasn't had yet, by their checkers, separated by commas. */
  readonly untaught?: string;
}

/**
 * Returns the state after the bot has played for `career.days`. The bot plays each career only
 * once, which takes about half a minute for a week. Later calls load the saved state.
 */
export async function loadPlayedWorld(career: Career): Promise<PlayedWorld> {
  const { seed, days, temperament, events = '', untaught = '' } = career;
  const folder = join(projectFolder, 'build/lab/players');
  const file = join(folder, `${cacheKey(seed, days, temperament, events, untaught)}.json`);
  if (!existsSync(file)) {
    console.log(`The bot plays ${days} days …`);
    mkdirSync(folder, { recursive: true });
    const args = ['--import', 'tsx', join(import.meta.dirname, 'play-days.ts')];
    const child = spawn(process.execPath, [...args, file, JSON.stringify(career)], {
      stdio: 'inherit',
    });
    const [code] = await once(child, 'exit');
    if (code !== 0) throw new Error('The bot could not play these days. The reason is above.');
  }
  return parseWorld(readFileSync(file, 'utf8'));
}

export function saveWorld(file: string, { time, stored, texts }: PlayedWorld): void {
  const bytes = [...stored].map(([key, value]) => [key, Buffer.from(value).toString('base64')]);
  const draft = `${file}.${process.pid}`;
  writeFileSync(draft, JSON.stringify({ time, texts: [...texts], stored: bytes }));
  renameSync(draft, file);
}

function parseWorld(text: string): PlayedWorld {
  const { time, texts, stored } = JSON.parse(text) as {
    time: number;
    texts: [string, string][];
    stored: [string, string][];
  };
  const bytes = stored.map(([key, value]) => [key, Buffer.from(value, 'base64')] as const);
  return { time, texts: new Map(texts), stored: new Map(bytes) };
}
