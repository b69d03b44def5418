/*
 * Packs small drawings with known shapes and compares the resulting frames with numbers that can
 * be worked out by hand. The pictures go through the real renderer and packer, so the tests check
 * positions relative to a frame, not where the packer puts it. Two tests expect a rejection that
 * names the picture at fault.
 */
import sharp from 'sharp';
import { describe, expect, it } from 'vitest';
import type { Picture } from '../../../content/art/picture';
import { box, rounded } from '../../../content/art/svg';
import { packAtlas } from './pack-atlas';

const red = '#FF0000';
const square: Picture = { width: 20, height: 10, svg: rounded(box(5, 2, 10, 4), 0, red) };

async function colorAt(page: Uint8Array, x: number, y: number): Promise<number[]> {
  const { data, info } = await sharp(page).raw().toBuffer({ resolveWithObject: true });
  return [...data.subarray((y * info.width + x) * 4, (y * info.width + x) * 4 + 4)];
}

describe('packAtlas', () => {
  it('removes transparent borders and remembers where the rest belongs', async () => {
    const { data, pages } = await packAtlas({ square }, { scale: 2 });
    const frame = data.frames.square!;
    // At scale 2, the whole picture has 40 × 20 pixels. The shape covers 20 × 8 of them, starting
    // at 10, 4.
    expect(frame).toMatchObject({ page: 0, width: 20, height: 8, trim: [10, 4, 40, 20] });
    // This is the middle of the frame. WebP is lossy here, so red and green only have to come
    // close.
    const [r, g, , alpha] = await colorAt(pages[0]!, frame.x + 10, frame.y + 4);
    expect([r! > 240, g! < 16, alpha]).toEqual([true, true, 255]);
  });

  it("keeps shadows outside a picture's size, and adds them to the borders of stretched pictures", async () => {
    const plate: Picture = {
      width: 30,
      height: 20,
      overhang: [4, 0, 4, 8],
      slice: [10, 5, 10, 5],
      svg: rounded(box(-4, 0, 38, 28), 0, red, { opacity: 0.5 }),
    };
    const { data } = await packAtlas({ plate }, { scale: 1 });
    // The overhang makes the width 4 + 30 + 4 = 38 and the height 20 + 8 = 28. It is also added to
    // each side of the slice, such as 5 + 8 = 13 at the bottom.
    expect(data.frames.plate).toMatchObject({
      width: 38,
      height: 28,
      trim: [-4, 0, 30, 20],
      slice: [14, 5, 14, 13],
    });
  });

  it('stores a picture with two names once, and different pictures separately', async () => {
    const other = { ...square, svg: rounded(box(0, 0, 20, 10), 0, '#0000FF') };
    const { data } = await packAtlas({ one: square, two: { ...square }, other });
    expect(data.frames.one).toEqual(data.frames.two);
    expect(data.frames.other).not.toMatchObject({ x: data.frames.one!.x, y: data.frames.one!.y });
  });

  it('names a picture that is larger than a page', async () => {
    const wide = { width: 1400, height: 4, svg: rounded(box(0, 0, 1400, 4), 0, red) };
    // The default scale of 1.5 turns 1400 × 4 into 2100 × 6, while a page has room for 2048 - 2 *
    // 4 = 2040.
    await expect(packAtlas({ wide })).rejects.toThrow(/"wide" takes 2100 × 6 pixels/);
  });
});

it('names a picture that makes the renderer abort', async () => {
  const outside =
    '<clipPath id="c"><rect x="900" width="9" height="9"/></clipPath><g clip-path="url(#c)"><g opacity=".5"><rect x="900" y="900" width="9" height="9"/><rect x="905" y="900" width="9" height="9"/></g></g>';
  await expect(packAtlas({ lost: { width: 9, height: 9, svg: outside } })).rejects.toThrow(
    '"lost" can\'t be drawn: the renderer aborts',
  );
});
