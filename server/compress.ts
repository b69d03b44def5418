import { readFile } from 'node:fs/promises';
import type { IncomingMessage, OutgoingHttpHeaders } from 'node:http';
import { extname } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

/** All others, as pictures and sounds, are compressed by their own kind. */
const texts: ReadonlySet<string> = new Set([
  '.bin',
  '.css',
  '.html',
  '.js',
  '.json',
  '.svg',
  '.txt',
  '.wav',
]);

/** Below this, nothing is gained. */
const smallest = 600;

const encoders = {
  // The build, which has more time, may have left a shorter form beside the file.
  br: (body: Buffer, file: string) =>
    readFile(`${file}.br`).catch(() =>
      promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 7 } }),
    ),
  gzip: (body: Buffer) => promisify(gzip)(body),
} as const;

type Encoding = keyof typeof encoders;

export interface Compressed {
  readonly body: Buffer;
  readonly encoding: OutgoingHttpHeaders;
}

/** Sends texts in the shortest form that the reader knows, and caches that form. */
export class Compressor {
  private readonly cache = new Map<string, { tag: string; body: Promise<Buffer> }>();

  async compress(
    file: string,
    tag: string,
    body: Buffer,
    request: IncomingMessage,
  ): Promise<Compressed> {
    if (!texts.has(extname(file)) || body.length < smallest) return { body, encoding: {} };
    const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/);
    const encoding = (Object.keys(encoders) as Encoding[]).find((name) => accepted.includes(name));
    if (!encoding) return { body, encoding: { Vary: 'Accept-Encoding' } };
    const key = `${encoding}:${file}`;
    let cached = this.cache.get(key);
    if (cached?.tag !== tag) {
      cached = { tag, body: encoders[encoding](body, file) };
      this.cache.set(key, cached);
    }
    return {
      body: await cached.body,
      encoding: { 'Content-Encoding': encoding, Vary: 'Accept-Encoding' },
    };
  }
}
