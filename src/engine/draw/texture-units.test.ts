/*
 * Runs `execute` against a fake renderer whose `bind` writes into the same `held` array that
 * `execute` searches. The fake `uniform1iv` translates units back into pictures, so the test
 * checks which picture each slot would read, not fixed unit numbers.
 */
import { type Batch, GlBatchAdaptor, type TextureSource } from 'pixi.js';
import { expect, it } from 'vitest';
import './texture-units';

const picture = (uid: number) => ({ uid }) as TextureSource;

it('finds a unit for each picture, also after uploads have left one in all of them', () => {
  const [text, room, board] = [picture(1), picture(2), picture(3)];
  // `indexOf` finds `text` in unit 0, which is then taken, so `room` and `board` must replace its
  // copies in other units.
  const held = Array.from({ length: 32 }, () => text);
  const told: TextureSource[] = [];
  const renderer = {
    gl: {
      uniform1iv: (_: unknown, units: Int32Array) => {
        for (const unit of units.subarray(0, 3)) told.push(held[unit] as TextureSource);
      },
    },
    context: { webGLVersion: 2 },
    texture: {
      _boundTextures: held,
      bind: (source: TextureSource, unit: number) => {
        held[unit] = source;
      },
    },
    shader: { _getProgramData: () => ({ uniformData: { uTextures: {} } }) },
    state: { set: () => {} },
    geometry: { draw: () => {} },
  };
  const textures = { textures: [room, text, board], ids: { 1: 1, 2: 0, 3: 2 }, count: 3 };
  const batch = { textures, blendMode: 'normal', batcher: { shader: {} } } as unknown as Batch;
  GlBatchAdaptor.prototype.execute.call({}, { renderer } as never, batch);
  expect(told).toEqual([room, text, board]);
});
