import type { pbMsg } from '../../protocol/messages';

/**
 * A row of the piggy bank's table. `level` counts the tiers from 1, and `rate` is the number of
 * diamonds for a hundred stars.
 */
export type Tier = Readonly<pbMsg.Bank>;

/**
 * Returns the tier that the player can buy now: the one after the tier that was bought last or,
 * after the highest tier, the highest one again. The server uses this function, too.
 */
export function nextOrTopTier(banks: readonly Tier[], lastBoughtLevel: number): Tier | undefined {
  const tiers = banks.filter((row) => row.switch);
  return tiers.find(({ level }) => level > lastBoughtLevel) ?? tiers.at(-1);
}

/**
 * Returns the id of a bank, which orders carry in their reward. The tier can't serve as the id,
 * because the highest tier repeats.
 */
export const bankIdOf = ({ joinTime }: pbMsg.BankData): string => String(Math.floor(joinTime));
