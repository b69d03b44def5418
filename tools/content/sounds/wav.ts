/*
 * Packs a recording into a WAV file: a header of 44 bytes, then the average of both channels as
 * signed samples.
 */
import type { Recording } from './render';

/** One channel of 16 bits: no delay at its start in any browser. */
export function encodeWav({ rate, left, right }: Recording): Uint8Array {
  const file = Buffer.alloc(44 + left.length * 2);
  file.write('RIFF', 0, 'latin1');
  // This size leaves out the first 8 bytes, which end with the field itself.
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8, 'latin1');
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36, 'latin1');
  file.writeUInt32LE(left.length * 2, 40);
  for (let i = 0; i < left.length; i++) {
    const middle = ((left[i] as number) + (right[i] as number)) / 2;
    // Samples must lie between -1 and 1, or the write throws.
    file.writeInt16LE(Math.round(middle * 32767), 44 + i * 2);
  }
  return file;
}
