import { cpSync, rmSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import { build, type Rolldown } from 'vite';
import { contentFiles, scriptFiles } from '../../server/immutable-files';
import type { PageHandler } from '../../server/page';
import { projectFolder } from '../../server/settings';
import { staticFiles } from '../../server/static';
import { send } from '../../server/transfer';
import { shareFolder } from '../content/paths';
import { pageFolder, type Target } from './targets';

const SCRIPT = '/stand-in/host.js';
const PACKAGE = '/installed/';
const PICTURES = '/stand-in/kestoMerge/wxshare/';

const png = (shapes: string): Buffer =>
  new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 25 25">${shapes}</svg>`, {
    fitTo: { mode: 'width', value: 400 },
    font: { loadSystemFonts: false },
  })
    .render()
    .asPng();

const avatar = `<rect width="25" height="25" fill="#9ad4ee"/>
  <g fill="#fff"><circle cx="12.5" cy="10" r="5"/><circle cx="12.5" cy="26" r="10"/></g>`;

/** Looks like a QR code, but can't be scanned. */
const code = `<rect width="25" height="25" fill="#fff"/><g fill="none" stroke="#222">
  <path d="M2.5 2.5h6v6h-6zM16.5 2.5h6v6h-6zM2.5 16.5h6v6h-6z"/>
  <path stroke-width="3" d="M4 5.5h3M18 5.5h3M4 19.5h3"/>
  <path stroke-dasharray="2 1 1 2 3 1" d="M2 12.5h21M12.5 2v21M14 15.5h9M15 18.5h8M14 21.5h9"/></g>`;

/**
 * Returns the folder in which the stand-in's phone keeps an app until another version is installed.
 */
const installFolder = (target: Target): string => `${projectFolder}/build/installed/${target}`;

/** Installs the latest build on the stand-in's phone. */
export function installLatestBuild(target: Target): void {
  rmSync(installFolder(target), { recursive: true, force: true });
  cpSync(pageFolder(target, true), installFolder(target), { recursive: true });
}

/**
 * Creates the page of the installed app as players receive it, together with the stand-in for its
 * host.
 */
export async function createStandInPage(target: Target, channel = ''): Promise<PageHandler> {
  const folder = installFolder(target);
  const tag = `<script src="${SCRIPT}" data-host="${target}" data-channel="${encodeURIComponent(channel)}"></script>`;
  const html = (await readFile(join(folder, 'index.html'), 'utf8'))
    // The server already uses `app/` for the content of browsers, so the installed app loads its
    // files from another address.
    .replace('<head>', `<head><base href="${PACKAGE}">`)
    // The game's script is a module. So it runs after the stand-in, although it comes first in the
    // page.
    .replace('</body>', `${tag}</body>`);
  const own = new Map<string, readonly [type: string, body: string | Buffer]>([
    ['/', ['text/html; charset=utf-8', html]],
    [SCRIPT, ['text/javascript; charset=utf-8', await bundleStandIns()]],
    ['/stand-in/avatar.png', ['image/png', png(avatar)]],
    [`${PICTURES}group.png`, ['image/png', png(code)]],
    [`${PICTURES}gzh.png`, ['image/png', png(code)]],
  ]);
  const files = [
    staticFiles(PICTURES, shareFolder),
    staticFiles(PACKAGE, folder, contentFiles),
    staticFiles('/', folder, scriptFiles),
  ];
  return {
    async handler(request, response, path) {
      const [type, body] = own.get(path) ?? [];
      if (!body) {
        for (const handler of files) if (await handler(request, response, path)) return true;
        return false;
      }
      send(response, 200, body, { 'Content-Type': type, 'Cache-Control': 'no-cache' });
      return true;
    },
    close: async () => {},
  };
}

async function bundleStandIns(): Promise<string> {
  const entry = join(projectFolder, 'stand-ins/page.ts');
  const [{ output }] = (await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    build: { write: false, minify: false, lib: { entry, name: 'standIns', formats: ['iife'] } },
  })) as [Rolldown.RolldownOutput];
  return output[0].code;
}
