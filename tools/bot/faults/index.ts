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

/** By the names that `--faults` takes. */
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

/** The game can't stand these yet, so they strike only when they are named. */
const notYet: readonly FaultName[] = ['files', 'thumb'];

/** What `--faults` means without a list. */
export const usualFaults = allFaults.filter((name) => !notYet.includes(name));

/** What tests by touch mean by it: there each of the many restarts of the others takes seconds. */
const manyRestarts: readonly FaultName[] = ['restore', 'phones', 'accounts'];
export const touchFaults = usualFaults.filter((name) => !manyRestarts.includes(name));

/** From a list such as "restore,clock", or "usual". */
export function readFaultNames(text: string): readonly FaultName[] {
  if (text === 'usual') return usualFaults;
  const words = text.split(',');
  const names = allFaults.filter((name) => words.includes(name));
  if (names.length === words.length) return names;
  throw new Error(`The faults are "${text}", but must be some of ${allFaults.join(', ')}.`);
}
