import { Mp3Encoder } from '@breezystack/lamejs';
import type { Recording } from './render';

/** Samples of a frame at the rates up to 24,000, which are the ones used here. */
const frameSize = 576;
/** By the two bits of a frame's header. */
const rates = [22_050, 24_000, 16_000];
/** Silence that the encoder puts before the first sample. */
const encoderDelay = 576;

/** One channel, as a phone's speaker has: a second would cost every new player 240 kB. */
export function encodeMp3({ rate, left, right }: Recording, kilobits: number): Uint8Array {
  const encoder = new Mp3Encoder(1, rate, kilobits);
  const middle = left.map((value, index) => (value + (right[index] as number)) / 2);
  const parts = [encoder.encodeBuffer(toInt16(middle)), encoder.flush()];
  const sound = Buffer.concat(parts.map((part) => new Uint8Array(part)));
  // The encoder lowers the rate unasked where the bits are few; all counts here would be wrong then.
  if (rates[((sound[2] as number) >> 2) & 3] !== rate) {
    throw new Error(`${kilobits} kbit/s are too few for ${rate} samples a second`);
  }
  return Buffer.concat([createInfoFrame(sound, left.length, rate, kilobits), sound]);
}

/**
 * A first frame that holds no sound but tells decoders how much silence the format added at either
 * end. They cut it off, and a loop closes without a gap.
 */
function createInfoFrame(sound: Buffer, samples: number, rate: number, kilobits: number): Buffer {
  const plain = Math.floor(((frameSize / 8) * kilobits * 1000) / rate);
  const frames = countFrames(sound, plain);
  const frame = Buffer.alloc(plain);
  sound.copy(frame, 0, 0, 4);
  // Without the bit that would make the frame one byte longer.
  frame[2] = (frame[2] as number) & ~2;
  // After the header and the side information of one channel.
  const tag = 13;
  frame.write('Info', tag, 'latin1');
  // Two numbers follow: of frames and of bytes.
  frame.writeUInt32BE(3, tag + 4);
  frame.writeUInt32BE(frames, tag + 8);
  frame.writeUInt32BE(sound.length + plain, tag + 12);
  frame.write('LAME3.100', tag + 16, 'latin1');
  const padding = frames * frameSize - encoderDelay - samples;
  frame.writeUIntBE((encoderDelay << 12) | padding, tag + 37, 3);
  return frame;
}

function countFrames(sound: Buffer, plain: number): number {
  let frames = 0;
  for (let place = 0; place < sound.length; frames++) {
    const longer = ((sound[place + 2] as number) >> 1) & 1;
    place += plain + longer;
  }
  return frames;
}

const toInt16 = (samples: Float32Array): Int16Array =>
  Int16Array.from(samples, (value) => Math.round(value * 32767));
