import { stat } from 'node:fs/promises';
import { extname, resolve, sep } from 'node:path';
import { chooseEncoding } from './compress';
import { FileCache, type FileState } from './file-cache';
import type { Handler } from './http';
import type { ImmutableFiles } from './immutable-files';
import { allowAnyOrigin, send, sendSharedBody } from './transfer';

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
 * File types that are compressed for sending. All others, such as pictures and sounds, are
 * compressed already.
 */
const texts = new Set(['.bin', '.css', '.html', '.js', '.json', '.svg', '.txt', '.wav']);

/**
 * Serves the files of a folder under the paths that begin with `prefix`. If a file is missing, the
 * reply is 404, and no other handler is asked. Clients cache `immutable` files forever. They ask
 * for all other files each time, and receive them only if they have changed.
 */
export function staticFiles(prefix: string, folder: string, immutable?: ImmutableFiles): Handler {
  const root = resolve(folder) + sep;
  const cache = new FileCache();
  return async (request, response, path) => {
    if (!path.startsWith(prefix)) return false;
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      send(response, 405, 'Files can only be read.', { Allow: 'GET, HEAD' });
      return true;
    }
    const name = path.slice(prefix.length);
    const file = resolve(root, `./${name}`, name === '' || name.endsWith('/') ? 'index.html' : '');
    const found = file.startsWith(root) ? await findFile(file) : null;
    if (!found) {
      send(response, 404, `There is no file ${path}.`);
      return true;
    }
    const type = extname(file).toLowerCase();
    const isImmutable = immutable?.paths.test(path);
    const headers = {
      ...allowAnyOrigin,
      ETag: found.tag,
      'Cache-Control': isImmutable ? 'public, max-age=31536000, immutable' : 'no-cache',
      ...(texts.has(type) && { Vary: 'Accept-Encoding' }),
    };
    if (found.tag === request.headers['if-none-match']) {
      response.writeHead(304, headers).end();
      return true;
    }
    const encoding = texts.has(type) ? chooseEncoding(request, found.size) : null;
    const body = await cache.readIfWhole(
      { ...found, findDigest: isImmutable ? immutable?.expectedDigest : undefined },
      encoding,
    );
    if (body) {
      sendSharedBody(response, 200, body, {
        ...headers,
        'Content-Type': types[type] ?? 'application/octet-stream',
        ...(encoding && { 'Content-Encoding': encoding }),
      });
    } else {
      send(response, 503, `${path} is being copied.`, { 'Retry-After': 5 });
    }
    return true;
  };
}

async function findFile(path: string): Promise<FileState | null> {
  try {
    const stats = await stat(path);
    const tag = `"${stats.size.toString(36)}-${Math.round(stats.mtimeMs).toString(36)}"`;
    return stats.isFile() ? { path, size: stats.size, tag } : null;
  } catch (error) {
    if (missing.has((error as NodeJS.ErrnoException).code)) return null;
    throw error;
  }
}

const missing = new Set<string | undefined>(['ENOENT', 'ENOTDIR', 'EISDIR', 'ENAMETOOLONG']);
