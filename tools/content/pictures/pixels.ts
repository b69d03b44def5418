/** A part of a drawn picture, in RGBA. */
export interface Cut {
  /** `left` and `top` are the position of the part in the whole picture. */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly pixels: Uint8Array;
}

/** Removes rows and columns at the edges that are completely transparent. */
export function cropTransparentBorders(whole: Cut): Cut {
  const { width, height, pixels } = whole;
  let [left, top, right, bottom] = [width, height, -1, -1];
  const isClear = (x: number, y: number) => pixels[(y * width + x) * 4 + 3] === 0;
  for (let y = 0; y < height; y++) {
    let [first, last] = [0, width - 1];
    while (first < width && isClear(first, y)) first++;
    if (first === width) continue;
    while (isClear(last, y)) last--;
    left = Math.min(left, first);
    right = Math.max(right, last);
    top = Math.min(top, y);
    bottom = y;
  }
  // An empty picture keeps one transparent pixel, because it needs a frame in the atlas, too.
  if (right < 0) [left, top, right, bottom] = [0, 0, 0, 0];
  const cut = { left, top, width: right - left + 1, height: bottom - top + 1 };
  const kept = new Uint8Array(cut.width * cut.height * 4);
  for (let y = 0; y < cut.height; y++) {
    const from = ((y + top) * width + left) * 4;
    kept.set(pixels.subarray(from, from + cut.width * 4), y * cut.width * 4);
  }
  return { ...cut, pixels: kept };
}

/** A page of an atlas that is being filled with pictures. */
export class Page {
  readonly pixels: Uint8Array;

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.pixels = new Uint8Array(width * height * 4);
  }

  /**
   * Copies a picture onto the page, and repeats its outermost pixels around it. Without these, a
   * scaled picture would mix its edge with the colours of its neighbours on the page.
   */
  placePicture({ width, height, pixels }: Cut, left: number, top: number): void {
    for (let y = -1; y <= height; y++) {
      const row = Math.min(Math.max(y, 0), height - 1) * width * 4;
      const target = ((top + y) * this.width + left) * 4;
      const end = row + width * 4;
      this.pixels.set(pixels.subarray(row, end), target);
      this.pixels.set(pixels.subarray(row, row + 4), target - 4);
      this.pixels.set(pixels.subarray(end - 4, end), target + width * 4);
    }
  }
}
