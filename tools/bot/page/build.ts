import { join } from 'node:path';
import { build, defaultClientConditions, type Plugin } from 'vite';
import { inPlace } from '../bundle';

const here = import.meta.dirname;

/** Modules that need Node, and the files that stand in for them. */
const replaced: readonly (readonly [module: RegExp, file: string])[] = [
  [/^node:|\/content\/paths$|\/messages\/endpoint$/, 'node.ts'],
  [/\/game\/game-host$/, 'game-host.ts'],
  [/\/node\/open-screen$/, 'screen.ts'],
  [/\/servers$/, 'servers.ts'],
];

const withoutNode: Plugin = {
  name: 'without-node',
  enforce: 'pre',
  resolveId(id) {
    const [, file] = replaced.find(([module]) => module.test(id)) ?? [];
    return file ? join(here, file) : null;
  },
};

/** Makes a page of the whole game and the bot that plays it. */
export const buildPage = (outDir: string): Promise<unknown> =>
  build({
    configFile: false,
    root: here,
    publicDir: false,
    logLevel: 'error',
    plugins: [withoutNode, inPlace(outDir)],
    resolve: { conditions: ['target-web', ...defaultClientConditions] },
    // Findings tell names and places as they are in the sources.
    build: { target: 'safari15', outDir, emptyOutDir: true, minify: false },
  });
