import { X509Certificate } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { createSecureContext } from 'node:tls';
import { Calendar, parseEventsSetting } from './calendar';
import { limits } from './limits';
import { SetupError } from './setup-error';

/**
 * Root folder of the project, so that the server finds its files no matter where it was started.
 * The built server is build/server.js, which is just as deep in the project as this file.
 */
export const projectFolder = resolve(import.meta.dirname, '..');

/** A certificate with its chain, and its private key, both in PEM format. */
export interface Tls {
  readonly cert: Buffer;
  readonly key: Buffer;
}

export interface Settings {
  /** 0 lets the system choose a free port. */
  readonly port: number;
  /** Folder in which the players are stored. */
  readonly dataDir: string;
  /** Address to listen on. If left out, only this machine can reach the server. */
  readonly host?: string;
  readonly tls?: Tls;
  /**
   * Encrypts the store. If left out, the secret in `dataDir` is used, which is created at the first
   * start.
   */
  readonly storeSecret?: string;
  /** Whether requests arrive through a reverse proxy, which adds the sender's address to them. */
  readonly behindProxy?: boolean;
  /** Maximum number of new players from one address in an hour. */
  readonly guestsPerHour?: number;
  /**
   * Whether to accept payments, videos and channel logins from stand-ins. Everything is free then.
   */
  readonly standIns?: boolean;
  /** Versions that an app store is currently reviewing, such as "ios:2.2.1". */
  readonly inReview?: readonly string[];
  /** Live events that replace those of the regular calendar. */
  readonly calendar?: Calendar;
}

/**
 * If the settings are wrong, or the command throws a `SetupError`, prints what has to be changed.
 */
export async function runWithEnvSettings(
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
      ? Calendar.openingToday(parseEventsSetting(env.EVENTS), Date.now() / 1000)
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

/**
 * Throws if the certificate has expired. Called only when a server starts, because a backup reads
 * the same settings, but must work even with an expired certificate.
 */
export function requireUnexpiredCertificate({ cert }: Tls): void {
  const { validTo } = new X509Certificate(cert);
  if (Date.parse(validTo) < Date.now()) {
    throw new SetupError(`The certificate in TLS_CERT expired on ${validTo}. Renew it.`);
  }
}
