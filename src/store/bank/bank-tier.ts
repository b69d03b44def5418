import type { pbMsg } from '../../protocol/messages';

/** `level` counts the tiers from 1; `rate` is diamonds for a hundred stars. */
export type Tier = Readonly<pbMsg.Bank>;

/** The tier that follows the one bought last; the highest repeats. The server sells by it too. */
export function nextTier(banks: readonly Tier[], lastPayLevel: number): Tier | undefined {
  const tiers = banks.filter((row) => row.switch);
  return tiers.find(({ level }) => level > lastPayLevel) ?? tiers.at(-1);
}

/** Tells a player's banks apart: the highest tier repeats. An order carries it in its reward. */
export const bankIdOf = ({ joinTime }: pbMsg.BankData): string => String(Math.floor(joinTime));
