import { setHost } from '../../src/engine';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { DeviceTexts, type Shelf } from '../../src/engine/storage/device-texts';

/** What a browser keeps of the game from page to page. */
export class BrowserStorage {
  /** Then it takes no text that is longer than the one in its place. */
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
