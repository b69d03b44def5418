/*
 * Builds real font files and checks the results: one test draws characters and measures their ink,
 * the other compares bytes written on different dates.
 */
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { expect, it, vi } from 'vitest';
import { buildFace } from './build-fonts';
import { faces } from './faces';
import { writeFace } from './write-face';

it('writes the Chinese and Latin characters of a face into one file', async () => {
  for (const face of faces) {
    const name = `test ${face.family}`;
    const bytes = await buildFace(face, [...'8桂花★']);
    expect(GlobalFonts.register(Buffer.from(bytes), name)).toBeTruthy();
    const ink = (text: string) => {
      const context = createCanvas(60, 60).getContext('2d');
      context.font = `40px "${name}"`;
      context.fillText(text, 5, 45);
      const { data } = context.getImageData(0, 0, 60, 60);
      // Every fourth byte is a pixel's opacity, so the sum divided by 255 is the ink in full
      // pixels. A solid 40 by 40 box would give 1600.
      return data.reduce((sum, value, index) => sum + (index % 4 === 3 ? value : 0), 0) / 255;
    };
    // For a missing character, a font draws an empty box, which has far less ink, or a filled one,
    // which has far more.
    expect(ink('花')).toBeGreaterThan(400);
    expect(ink('花')).toBeLessThan(1000);
    expect(ink('8')).toBeGreaterThan(150);
  }
});

it('writes the same file for the same characters at any time', async () => {
  const write = async (date: string) => {
    vi.setSystemTime(date);
    // Calls `writeFace` directly, because `buildFace` caches by face and characters, so the second
    // date could get the first date's file.
    const bytes = await writeFace({ face: faces[0]!, latin: ['8'], han: [] });
    return Buffer.from(bytes).toString('base64');
  };
  expect(await write('2026-01-01')).toBe(await write('2026-02-01'));
});
