import { Mp3Encoder } from '@breezystack/lamejs';
import type { Recording } from './render';

/**
 * Number of samples in a frame, for sounds with at most 24,000 samples per second. No sound here
 * has more.
 */
const frameSize = 576;
/** Sample rates, by the number that two bits in the header of a frame contain. */
const rates = [22_050, 24_000, 16_000];
/** Samples of silence that the encoder adds before the beginning of the sound. */
const encoderDelay = 576;

/**
 * Encodes a recording with a single channel, because a phone's speaker has only one. A second
 * channel would add 240 kB to every new player's download.
 */
export function encodeMp3({ rate, left, right }: Recording, kilobits: number): Uint8Array {
  const encoder = new Mp3Encoder(1, rate, kilobits);
  const middle = left.map((value, index) => (value + (right[index] as number)) / 2);
  const parts = [encoder.encodeBuffer(toInt16(middle)), encoder.flush()];
  const sound = Buffer.concat(parts.map((part) => new Uint8Array(part)));
  // If the bit rate is low, the encoder silently lowers the sample rate. All counts here would then
  // be wrong.
  if (rates[((sound[2] as number) >> 2) & 3] !== rate) {
    throw new Error(`${kilobits} kbit/s are too few for ${rate} samples a second`);
  }
  return Buffer.concat([createInfoFrame(sound, left.length, rate, kilobits), sound]);
}

/**
 * Creates a silent first frame. It tells decoders how much silence the format has added at both
 * ends. Decoders remove this silence, so that a loop repeats without a gap.
 */
function createInfoFrame(sound: Buffer, samples: number, rate: number, kilobits: number): Buffer {
  const plain = Math.floor(((frameSize / 8) * kilobits * 1000) / rate);
  const frames = countFrames(sound, plain);
  const frame = Buffer.alloc(plain);
  sound.copy(frame, 0, 0, 4);
  // Clears the bit that would make the frame one byte longer.
  frame[2] = (frame[2] as number) & ~2;
  // The tag comes after the header and the side information, which take 13 bytes with one channel.
  const tag = 13;
  frame.write('Info', tag, 'latin1');
  // 3 announces two numbers: the number of frames and the number of bytes.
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
