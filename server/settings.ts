import { X509Certificate } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { createSecureContext } from 'node:tls';
import { Calendar, readScheduleNames } from './calendar';
import { limits } from './limits';
import { SetupError } from './setup-error';

/**
 * The server finds its files whatever folder it was started from. Built, it is build/server.js, and
 * so lies as deep as this file.
 */
export const projectFolder = resolve(import.meta.dirname, '..');

/** A certificate with its chain, and its private key, both as PEM. */
export interface Tls {
  readonly cert: Buffer;
  readonly key: Buffer;
}

export interface Settings {
  /** 0 takes any free port. */
  readonly port: number;
  /** Where the players are stored. */
  readonly dataDir: string;
  /** The address to listen on; this machine's loopback when left out. */
  readonly host?: string;
  readonly tls?: Tls;
  /** Encrypts the store; one in `dataDir` does when left out. */
  readonly storeSecret?: string;
  /** A reverse proxy tells the sender's address. */
  readonly behindProxy?: boolean;
  /** New players from one address. */
  readonly guestsPerHour?: number;
  /** Believes stand-ins for payments, videos and channels: everything is free then. */
  readonly standIns?: boolean;
  /** The versions that an app store is looking at, as "ios:2.2.1". */
  readonly inReview?: readonly string[];
  /** In place of the regular one. */
  readonly calendar?: Calendar;
}

/** Runs a command as the environment sets it up, or says what has to be changed. */
export async function runWithSettings(
  command: (settings: Settings) => Promise<void>,
): Promise<void> {
  try {
    await command(readSettings(process.env));
  } catch (error) {
    if (!(error instanceof SetupError)) throw error;
    console.error(error.message);
    process.exitCode = 1;
  }
}

type Env = NodeJS.ProcessEnv;

const SHORTEST_SECRET = 32;

export function readSettings(env: Env): Settings {
  const storeSecret = env.STORE_SECRET || undefined;
  if (storeSecret && storeSecret.length < SHORTEST_SECRET) {
    throw new SetupError(`STORE_SECRET must have at least ${SHORTEST_SECRET} characters.`);
  }
  return {
    port: readInteger(env, 'PORT', 8080, 65_535),
    dataDir: resolve(projectFolder, env.DATA_DIR || 'data'),
    host: env.HOST || undefined,
    tls: readTls(env),
    storeSecret,
    behindProxy: readSwitch(env, 'BEHIND_PROXY'),
    guestsPerHour: readInteger(env, 'GUESTS_PER_HOUR', limits.guestsPerHour, 1e9),
    standIns: readSwitch(env, 'STAND_INS'),
    inReview: readVersions(env),
    calendar: env.EVENTS
      ? Calendar.openingToday(readScheduleNames(env.EVENTS), Date.now() / 1000)
      : undefined,
  };
}

export const isLoopback = (host = 'localhost'): boolean =>
  /^(localhost|::1|127(\.\d+){3})$/.test(host);

function readInteger(env: Env, name: string, fallback: number, most: number): number {
  const text = env[name];
  if (!text) return fallback;
  if (/^\d+$/.test(text) && Number(text) <= most) return Number(text);
  throw new SetupError(`${name} is "${text}", but must be a whole number from 0 to ${most}.`);
}

function readSwitch(env: Env, name: string): boolean {
  const text = env[name] || '0';
  if (text === '0' || text === '1') return text === '1';
  throw new SetupError(`${name} is "${text}", but must be 0 or 1.`);
}

function readVersions({ IN_REVIEW }: Env): string[] {
  const versions = IN_REVIEW ? IN_REVIEW.split(',') : [];
  const wrong = versions.find((version) => !/^(ios|qq):\d+(\.\d+)*$/.test(version));
  if (wrong === undefined) return versions;
  throw new SetupError(`IN_REVIEW has "${wrong}", but versions look like ios:2.2.1 or qq:2.2.1.`);
}

function readTls({ TLS_CERT, TLS_KEY }: Env): Tls | undefined {
  if (!TLS_CERT && !TLS_KEY) return undefined;
  if (!TLS_CERT || !TLS_KEY) throw new SetupError('TLS_CERT and TLS_KEY must be set together.');
  try {
    const read = (file: string) => readFileSync(resolve(projectFolder, file));
    const tls = { cert: read(TLS_CERT), key: read(TLS_KEY) };
    createSecureContext(tls);
    return tls;
  } catch (error) {
    const reason = (error as Error).message;
    throw new SetupError(`TLS_CERT and TLS_KEY must name a certificate and its key: ${reason}`);
  }
}

/** Only who serves the game needs a certificate that is still good: a backup must not wait for one. */
export function requireUnexpiredCertificate({ cert }: Tls): void {
  const { validTo } = new X509Certificate(cert);
  if (Date.parse(validTo) < Date.now()) {
    throw new SetupError(`The certificate in TLS_CERT expired on ${validTo}. Renew it.`);
  }
}
