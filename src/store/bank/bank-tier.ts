import type { pbMsg } from '../../protocol/messages';

/**
 * A row of the piggy bank's table. `level` counts the tiers from 1, and `rate` is the number of
 * diamonds for a hundred stars.
 */
export type Tier = Readonly<pbMsg.Bank>;

/**
 * Returns the tier after the one that was bought last, or the highest tier again. The server uses
 * this function, too.
 */
export function currentTier(banks: readonly Tier[], lastPayLevel: number): Tier | undefined {
  const tiers = banks.filter((row) => row.switch);
  return tiers.find(({ level }) => level > lastPayLevel) ?? tiers.at(-1);
}

/**
 * Returns an id that distinguishes the banks of one player. Their tiers can't, because the highest
 * tier repeats. An order carries this id in its reward.
 */
export const bankIdOf = ({ joinTime }: pbMsg.BankData): string => String(Math.floor(joinTime));
