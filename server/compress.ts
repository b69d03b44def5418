import type { IncomingMessage } from 'node:http';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

/** The best first. */
const encoders = {
  // Above 5 it takes ten times as long, for hardly less.
  br: (body: Buffer) =>
    promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (body: Buffer) => promisify(gzip)(body),
} as const;

export type Encoding = keyof typeof encoders;

/** Below this, nothing is gained. */
const MIN_BYTES_TO_COMPRESS = 600;

/** The shortest form that the reader knows, for a text of so many bytes. */
export function chooseEncoding(request: IncomingMessage, length: number): Encoding | null {
  if (length < MIN_BYTES_TO_COMPRESS) return null;
  const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/);
  return (Object.keys(encoders) as Encoding[]).find((name) => accepted.includes(name)) ?? null;
}

export const compress = (body: Buffer, encoding: Encoding): Promise<Buffer> =>
  encoders[encoding](body);
