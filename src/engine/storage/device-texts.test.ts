import { describe, expect, it } from 'vitest';
import { DeviceTexts, type Shelf } from './device-texts';

/**
 * Creates a browser's storage with room for this many texts. When it is full, it throws as browsers
 * do.
 */
function shelfOf(room: number): Shelf & { room: number } {
  const texts = new Map<string, string>();
  return {
    room,
    get length() {
      return texts.size;
    },
    key: (index) => [...texts.keys()][index] ?? null,
    getItem: (key) => texts.get(key) ?? null,
    setItem(key, text) {
      if (!texts.has(key) && texts.size >= this.room) throw new Error('QuotaExceededError');
      texts.set(key, text);
    },
    removeItem: (key) => void texts.delete(key),
  };
}

describe('DeviceTexts', () => {
  it('keeps texts after a restart, and leaves those of other programs alone', () => {
    const shelf = shelfOf(10);
    shelf.setItem('other', 'theirs');
    const before = new DeviceTexts(() => shelf, 'lane/');
    expect(before.write('coins', '5')).toBe(true);
    expect(before.write('gone', 'x')).toBe(true);
    before.remove('gone');

    const after = new DeviceTexts(() => shelf, 'lane/');
    expect(after.read('coins')).toBe('5');
    expect(after.read('gone')).toBeNull();
    expect(after.read('other')).toBeNull();
    expect(after.keys()).toEqual(['coins']);
  });

  it('still returns a text that a full storage has refused, and reports the refusal', () => {
    const shelf = shelfOf(1);
    const texts = new DeviceTexts(() => shelf, '');
    texts.write('record', 'old');
    expect(texts.write('more', 'm')).toBe(false);
    expect(texts.read('more')).toBe('m');
    expect(texts.keys()).toEqual(['record', 'more']);

    expect(texts.isForbidden).toBe(false);
    shelf.room = 2;
    expect(texts.write('more', 'n')).toBe(true);
    expect(new DeviceTexts(() => shelf, '').read('more')).toBe('n');
  });

  it('works until the app ends if the storage is forbidden', () => {
    const texts = new DeviceTexts(() => {
      throw new Error('SecurityError');
    }, '');
    expect(texts.read('a')).toBeNull();
    expect(texts.write('a', '1')).toBe(false);
    expect(texts.read('a')).toBe('1');
    texts.remove('a');
    expect(texts.read('a')).toBeNull();
    expect(texts.keys()).toEqual([]);
    expect(texts.isForbidden).toBe(true);
  });
});
