import type { IncomingMessage } from 'node:http';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

/** In order of preference: the encoding that compresses best comes first. */
const encoders = {
  // Qualities above 5 take ten times as long and save hardly any more bytes.
  br: (body: Buffer) =>
    promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (body: Buffer) => promisify(gzip)(body),
} as const;

export type Encoding = keyof typeof encoders;

/** Shorter texts aren't worth compressing. */
const MIN_BYTES_TO_COMPRESS = 600;

/**
 * Returns the best encoding that the client accepts. Null if it accepts none, or if a text of
 * `length` bytes is too short to be compressed.
 */
export function chooseEncoding(request: IncomingMessage, length: number): Encoding | null {
  if (length < MIN_BYTES_TO_COMPRESS) return null;
  const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/);
  return (Object.keys(encoders) as Encoding[]).find((name) => accepted.includes(name)) ?? null;
}

export const compress = (body: Buffer, encoding: Encoding): Promise<Buffer> =>
  encoders[encoding](body);
