import { createCanvas, Image } from '@napi-rs/canvas';
import { type Adapter, DOMAdapter } from 'pixi.js';
import { provideSystemFont } from './system-font';

/** Lets PixiJS draw with the canvas package instead of a browser's elements. */
export function adaptPixi(): void {
  provideSystemFont();
  // Takes the context's class from a throwaway canvas of one pixel, because PixiJS wants the class
  // here and not an instance.
  const context = createCanvas(1, 1).getContext('2d').constructor;
  const refuse = (): never => {
    throw new Error('PixiJS must not load files itself. Load assets through the host.');
  };
  DOMAdapter.set({
    createCanvas: (width = 1, height = 1) => createCanvas(width, height),
    createImage: () => new Image(),
    getCanvasRenderingContext2D: () => context,
    getWebGLRenderingContext: () => class {},
    getNavigator: () => ({ userAgent: 'node', gpu: null }),
    getBaseUrl: () => 'file:///',
    getFontFaceSet: () => null,
    fetch: refuse,
    parseXML: refuse,
  } as unknown as Adapter);
}
