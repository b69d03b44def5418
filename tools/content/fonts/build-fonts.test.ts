import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { buildFace } from './build-fonts';
import { faces } from './faces';

it('makes both faces with Chinese and Latin characters in one file, and tells what is missing', async () => {
  const fonts = await Promise.all(faces.map((face) => buildFace(face, [...'8桂花★'])));
  expect(fonts.map(({ family, missing }) => [family, missing])).toEqual([
    ['Lane Round', '★'],
    ['Lane Text', '★'],
  ]);
  for (const { family, bytes } of fonts) {
    const name = `test ${family}`;
    expect(GlobalFonts.register(Buffer.from(bytes), name)).toBeTruthy();
    const ink = (text: string) => {
      const context = createCanvas(60, 60).getContext('2d');
      context.font = `40px "${name}"`;
      context.fillText(text, 5, 45);
      const { data } = context.getImageData(0, 0, 60, 60);
      return data.reduce((sum, value, index) => sum + (index % 4 === 3 ? value : 0), 0) / 255;
    };
    // An empty box has far less ink, a filled one far more.
    expect(ink('花')).toBeGreaterThan(400);
    expect(ink('花')).toBeLessThan(1000);
    expect(ink('8')).toBeGreaterThan(150);
  }
});
