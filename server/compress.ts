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

const ways = {
  br: (body: Buffer) =>
    promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 7 } }),
  gzip: promisify(gzip),
} as const;

type Way = keyof typeof ways;

export interface Shrunk {
  readonly body: Buffer;
  readonly encoding: OutgoingHttpHeaders;
}

/** Sends texts in the shortest form that the reader knows, and remembers that form. */
export class Compressor {
  private readonly kept = new Map<string, { tag: string; body: Promise<Buffer> }>();

  async shrink(file: string, tag: string, body: Buffer, request: IncomingMessage): Promise<Shrunk> {
    if (!texts.has(extname(file)) || body.length < smallest) return { body, encoding: {} };
    const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/);
    const way = (Object.keys(ways) as Way[]).find((name) => accepted.includes(name));
    if (!way) return { body, encoding: { Vary: 'Accept-Encoding' } };
    const key = `${way}:${file}`;
    let kept = this.kept.get(key);
    if (kept?.tag !== tag) {
      kept = { tag, body: ways[way](body) };
      this.kept.set(key, kept);
    }
    return {
      body: await kept.body,
      encoding: { 'Content-Encoding': way, Vary: 'Accept-Encoding' },
    };
  }
}
