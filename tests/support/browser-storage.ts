import { setHost } from '../../src/engine';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { DeviceTexts, type Shelf } from '../../src/engine/storage/device-texts';

/** What a browser stores for the game from one page to the next. */
export class BrowserStorage {
  /** While true, storing fails for each text that is longer than the one it replaces. */
  isFull = false;
  private readonly texts = new Map<string, string>();

  openPage(): void {
    const { texts } = this;
    const shelf = {
      getItem: (key: string) => texts.get(key) ?? null,
      setItem: (key: string, text: string) => {
        if (this.isFull && text.length > (texts.get(key)?.length ?? 0)) throw new Error('full');
        texts.set(key, text);
      },
    } as Shelf;
    setHost(Object.assign(new NodeHost(), { preferences: new DeviceTexts(() => shelf, '') }));
  }
}
