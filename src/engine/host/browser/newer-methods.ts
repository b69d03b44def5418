interface List<T = unknown> {
  readonly length: number;
  readonly [index: number]: T;
  slice(): T[];
}

type Test = (item: unknown, index: number, list: List) => unknown;

/** Converts an index that was passed to `at` or `with`, where −1 means the last item. */
const absoluteIndex = (index: number, { length }: List | string): number => {
  const whole = Math.trunc(index) || 0;
  return whole < 0 ? whole + length : whole;
};

/** Methods for arrays and typed arrays. */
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
 * Adds the methods that Safari 15.0 lacks, the oldest browser in which the game runs. This file is
 * loaded before all other code, which can then use them freely. `lib` in tsconfig.json allows these
 * methods, but nothing newer.
 */
export function addMissingMethods(): void {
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

addMissingMethods();
