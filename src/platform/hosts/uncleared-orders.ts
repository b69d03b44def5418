import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';

export const UNCLEARED_KEY = 'pay/uncleared';

const read = (): string[] => PrefUtils.getString(UNCLEARED_KEY, '').split('\n').filter(Boolean);
const write = (linkOrders: string[]) => PrefUtils.setString(UNCLEARED_KEY, linkOrders.join('\n'));

/** A store sells a product again only when its last purchase is cleared, so none may be forgotten. */
export class UnclearedOrders {
  constructor(private readonly clearAtStore: (linkOrder: string) => Promise<unknown>) {}

  add(linkOrder: string): void {
    if (!linkOrder) return;
    write([...new Set([...read(), linkOrder])]);
    void this.clear(linkOrder);
  }

  async clearAll(): Promise<void> {
    for (const linkOrder of read()) await this.clear(linkOrder);
  }

  private async clear(linkOrder: string): Promise<void> {
    try {
      await this.clearAtStore(linkOrder);
      write(read().filter((one) => one !== linkOrder));
    } catch (error) {
      Logger.info(`An order stays to be cleared at the next start: ${error}`);
    }
  }
}
