import { expect, test } from 'vitest';
import { setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { DeviceTexts, type Shelf } from '../engine/storage/device-texts';
import { decodeAreas, encodeArea } from './record-areas';
import { RecordStore } from './record-store';

test('a page that found the browser full saves again as soon as there is room', () => {
  const texts = new Map<string, string>();
  let isFull = false;
  const shelf = {
    getItem: (key: string) => texts.get(key) ?? null,
    setItem(key: string, text: string) {
      if (isFull && text.length > (texts.get(key)?.length ?? 0)) throw new Error('full');
      texts.set(key, text);
    },
  } as Shelf;
  const openPage = () => {
    setHost(Object.assign(new NodeHost(), { preferences: new DeviceTexts(() => shelf, '') }));
    return new RecordStore();
  };
  const store = openPage();
  const save = (level: number) =>
    store.write(new Map([['playerData', encodeArea('playerData', { level })]]));
  for (const level of [1, 2]) save(level);

  isFull = true;
  // The record has no more letters than before, but the list of its contents counts on.
  const saved = Array.from({ length: 20 }, (_, level) => save(level));
  expect(saved).toContain(false);
  isFull = false;
  expect(save(50)).toBe(true);
  expect(decodeAreas(openPage().read().values()).playerData?.level).toBe(50);
});
