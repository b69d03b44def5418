import { accounts } from './accounts';
import { clock } from './clock';
import { events } from './events';
import type { FaultGroupFactory } from './fault';
import { files } from './files';
import { hosts } from './hosts';
import { kills } from './kills';
import { network } from './network';
import { phones } from './phones';
import { restore } from './restore';
import { server } from './server';
import { storage } from './storage';
import { thumb } from './thumb';

/** All groups of faults, by their names in `--faults`. */
export const faultGroups = {
  network,
  kills,
  server,
  clock,
  storage,
  restore,
  events,
  phones,
  accounts,
  hosts,
  files,
  thumb,
} satisfies Record<string, FaultGroupFactory>;

export type FaultName = keyof typeof faultGroups;

const allFaults = Object.keys(faultGroups) as FaultName[];

/** The game can't cope with these faults yet, so they only happen if `--faults` names them. */
const notYet: readonly FaultName[] = ['files', 'thumb'];

/** The faults for `--faults` without a list. */
export const usualFaults = allFaults.filter((name) => !notYet.includes(name));

/**
 * These faults restart the app often. On a screen, each restart takes seconds, so tests by touch
 * leave them out.
 */
const manyRestarts: readonly FaultName[] = ['restore', 'phones', 'accounts'];
export const touchFaults = usualFaults.filter((name) => !manyRestarts.includes(name));

/** Reads a list such as "restore,clock", or the word "usual". */
export function readFaultNames(text: string): readonly FaultName[] {
  if (text === 'usual') return usualFaults;
  const words = text.split(',');
  const names = allFaults.filter((name) => words.includes(name));
  if (names.length === words.length) return names;
  throw new Error(`"${text}" contains an unknown fault. Use some of ${allFaults.join(', ')}.`);
}
