import { open } from 'node:fs/promises';
import { extname, resolve, sep } from 'node:path';
import { Compressor } from './compress';
import { type Handler, send } from './http';

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.txt': 'text/plain; charset=utf-8',
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.webp': 'image/webp',
  '.m4a': 'audio/mp4',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
  '.woff2': 'font/woff2',
};

/**
 * Sends the files of a folder to the paths under `prefix`, which it owns: what the folder doesn't
 * hold is not found. `lasting` matches paths that name their version, so that players load them
 * once; all others are asked for again each time, and sent only when they changed.
 */
export function staticFiles(prefix: string, folder: string, lasting: RegExp): Handler {
  const root = resolve(folder) + sep;
  const compressor = new Compressor();
  return async (request, response, path) => {
    if (!path.startsWith(prefix)) return false;
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      send(response, 405, 'Files can only be read.', { Allow: 'GET, HEAD' });
      return true;
    }
    const name = path.slice(prefix.length);
    const file = resolve(root, `./${name}`, name === '' || name.endsWith('/') ? 'index.html' : '');
    const found = file.startsWith(root)
      ? await readChanged(file, request.headers['if-none-match'])
      : null;
    if (!found) {
      send(response, 404, `There is no file ${path}.`);
      return true;
    }
    const headers = {
      ETag: found.tag,
      'Cache-Control': lasting.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
    };
    if (found.body) {
      const type = types[extname(file).toLowerCase()] ?? 'application/octet-stream';
      const { body, encoding } = await compressor.compress(file, found.tag, found.body, request);
      send(response, 200, body, { ...headers, ...encoding, 'Content-Type': type });
    } else {
      response.writeHead(304, headers).end();
    }
    return true;
  };
}

/** A file's tag, and its bytes unless the reader has them; null when there is no such file. */
async function readChanged(
  file: string,
  knownTag: string | undefined,
): Promise<{ tag: string; body: Buffer | null } | null> {
  const handle = await open(file).catch((error: NodeJS.ErrnoException) => {
    if (error.code && missing.has(error.code)) return null;
    throw error;
  });
  if (!handle) return null;
  try {
    const stat = await handle.stat();
    if (!stat.isFile()) return null;
    const tag = `"${stat.size.toString(36)}-${Math.round(stat.mtimeMs).toString(36)}"`;
    return { tag, body: tag === knownTag ? null : await handle.readFile() };
  } finally {
    await handle.close();
  }
}

const missing = new Set(['ENOENT', 'ENOTDIR', 'EISDIR', 'ENAMETOOLONG']);
