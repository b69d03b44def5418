import { GlBatchAdaptor, State, type TextureSource, type WebGLRenderer } from 'pixi.js';

/** Of WebGL 2. Older browsers promise fewer. */
const UNITS = 32;

const blending = State.for2d();
/** For each picture of a call, the unit that holds it. */
const units = new Int32Array(16);
let next = 0;

/**
 * PixiJS puts the pictures of each call into the first units, and so binds nearly all of them anew,
 * several times a frame. Here a picture stays in its unit, and a call only tells which ones it needs.
 */
GlBatchAdaptor.prototype.execute = ({ renderer }, batch): void => {
  const { gl, context, limits, texture, shader, geometry, state } = renderer as WebGLRenderer;
  const amount = context.webGLVersion === 2 ? UNITS : limits.maxTextures;
  const { textures, count } = batch.textures;
  const { _boundTextures: held } = texture as unknown as { _boundTextures: TextureSource[] };
  blending.blendMode = batch.blendMode;
  state.set(blending);
  // One bit for each unit that this call needs. An upload can leave a picture in several units.
  let taken = 0;
  for (let index = 0; index < count; index++) {
    const unit = held.indexOf(textures[index] as TextureSource);
    units[index] = unit;
    if (unit >= 0) taken |= 1 << unit;
  }
  for (let index = 0; index < count; index++) {
    let unit = units[index] as number;
    if (unit < 0) {
      do next = (next + 1) % amount;
      while (taken & (1 << next));
      unit = next;
      taken |= 1 << unit;
    }
    texture.bind(textures[index] as TextureSource, unit);
    units[index] = unit;
  }
  const { uniformData } = shader._getProgramData(batch.batcher.shader.glProgram);
  gl.uniform1iv(uniformData.uTextures.location, units);
  geometry.draw(batch.topology, batch.size, batch.start);
};
