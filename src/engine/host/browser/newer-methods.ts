interface List<T = unknown> {
  readonly length: number;
  readonly [index: number]: T;
  slice(): T[];
}

type Test = (item: unknown, index: number, list: List) => unknown;

/** What `at` and `with` call the last item is −1. */
const absoluteIndex = (index: number, { length }: List | string): number => {
  const whole = Math.trunc(index) || 0;
  return whole < 0 ? whole + length : whole;
};

/** For arrays and for typed arrays. */
const ofLists = {
  at(this: List, index: number) {
    return this[absoluteIndex(index, this)];
  },
  findLast(this: List, test: Test, owner?: unknown) {
    return this[ofLists.findLastIndex.call(this, test, owner)];
  },
  findLastIndex(this: List, test: Test, owner?: unknown) {
    let index = this.length - 1;
    while (index >= 0 && !test.call(owner, this[index], index, this)) index--;
    return index;
  },
  toReversed(this: List) {
    return this.slice().reverse();
  },
  toSorted(this: List, compare?: (a: unknown, b: unknown) => number) {
    return this.slice().sort(compare);
  },
  toSpliced(this: List, ...change: [start: number, count: number, ...items: unknown[]]) {
    const copy = this.slice();
    copy.splice(...change);
    return copy;
  },
  with(this: List, index: number, item: unknown) {
    const place = absoluteIndex(index, this);
    if (!(place in this)) throw new RangeError(`There is no item ${index}.`);
    const copy = this.slice();
    copy[place] = item;
    return copy;
  },
};

const ofTexts = {
  at(this: string, index: number) {
    return this[absoluteIndex(index, this)];
  },
};

const isOwn = Object.prototype.hasOwnProperty;

const ofObjects = {
  hasOwn: (object: object, key: PropertyKey) => isOwn.call(object, key),
};

/**
 * Safari 15.0 is the oldest browser that the game runs in, and lacks these. This comes before all other
 * code, which then uses them freely. `lib` in tsconfig.json has them, and nothing else that is newer.
 */
export function addNewerMethods(): void {
  const additions: [object, object][] = [
    [Array.prototype, ofLists],
    [Object.getPrototypeOf(Uint8Array.prototype), ofLists],
    [String.prototype, ofTexts],
    [Object, ofObjects],
  ];
  for (const [owner, methods] of additions) {
    for (const [name, value] of Object.entries(methods)) {
      if (!(name in owner)) {
        Object.defineProperty(owner, name, { value, writable: true, configurable: true });
      }
    }
  }
}

addNewerMethods();
