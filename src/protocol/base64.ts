/*
 * Converts bytes to base64 text and back with the helpers of protobufjs, sizing the buffer from
 * the text.
 */
import { util } from 'protobufjs/minimal.js';

export function toBase64(bytes: Uint8Array): string {
  return util.base64.encode(bytes, 0, bytes.length);
}

/** Throws if the text isn't base64. */
export function fromBase64(text: string): Uint8Array {
  const bytes = new Uint8Array(util.base64.length(text));
  util.base64.decode(text, bytes, 0);
  return bytes;
}
