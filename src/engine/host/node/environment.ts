import { Canvas, createCanvas, DOMMatrix, Image } from '@napi-rs/canvas';

/**
 * Provides what PixiJS expects from a browser when it is imported, and nothing else. Import this
 * file before anything that imports PixiJS.
 */
const place = globalThis as Record<string, unknown>;

place.navigator ??= { userAgent: 'node', language: 'zh-CN' };
place.requestAnimationFrame ??= () => 0;
place.cancelAnimationFrame ??= () => {};
place.DOMMatrix ??= DOMMatrix;
place.HTMLCanvasElement ??= Canvas;
place.HTMLImageElement ??= Image;
place.document ??= {
  body: { contains: () => true },
  createElement: (tag: string) => (tag === 'canvas' ? createCanvas(1, 1) : {}),
};
