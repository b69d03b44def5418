import { readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { defaultClientConditions, defineConfig, type Plugin, type UserConfig } from 'vite';
import { recordBuildAndPruneOld } from './tools/content/earlier-builds.ts';
import { writeDigestFile } from './tools/page/digests.ts';
import { fetchBeforeImport } from './tools/page/fetch-before-import.ts';
import { notices } from './tools/page/notices.ts';
import { precompress } from './tools/page/precompress.ts';
import { parseTarget } from './tools/platforms/targets.ts';

/** Returns a file of the content build as a CSS `url(…)` that contains the file's data. */
const inline = (type: string, file: string): string =>
  `url(data:${type};base64,${readFileSync(`build/page/${file}`, 'base64')})`;

/**
 * Puts the loading screen's picture and font into the page itself, so that they appear before any
 * other file arrives.
 */
const withFirstPicture: Plugin = {
  name: 'first-picture',
  transformIndexHtml() {
    const font = `font-family: First; src: ${inline('font/woff2', 'first-font.woff2')}`;
    const picture = `--first-picture: ${inline('image/webp', 'first-picture.webp')}`;
    const children = `@font-face { ${font} } :root { ${picture} }`;
    return [{ tag: 'style', injectTo: 'head-prepend', children }];
  },
};

/** Modules of packages that the game never runs, and that the build leaves out. */
const unused = [
  // protobufjs: a class for 64-bit numbers, which the game's codec doesn't use.
  /^long$/,
  // PixiJS: its own touch handling, support for screen readers, filters and sprite sheets.
  /\/(browserAll|webworkerAll)\.mjs$/,
  /\/spritesheet\/init\.mjs$/,
];

const withoutUnused: Plugin = {
  name: 'without-unused',
  apply: 'build',
  enforce: 'pre',
  resolveId: (id) => (unused.some((pattern) => pattern.test(id)) ? '\0unused' : null),
  load: (id) => (id === '\0unused' ? 'export {};' : null),
};

/**
 * Keeps the scripts of earlier builds for a while. Pages that are still open need them, because
 * they load a window's code only when they first show it.
 */
const withEarlierScripts: Plugin = {
  name: 'earlier-scripts',
  apply: 'build',
  config: () => ({ build: { emptyOutDir: false } }),
  writeBundle({ dir = '' }, bundle) {
    const assets = Object.keys(bundle).filter((file) => dirname(file) === 'assets');
    const names = assets.map((file) => basename(file));
    const folder = join(dir, 'assets');
    recordBuildAndPruneOld(folder, [...names, writeDigestFile(folder, names)]);
  },
};

/**
 * The views that the player sees after the start. They and everything they import become one file.
 */
const mainScreen =
  /\/(tab|status-bar|main|animation|screen-touch|unclaimed-item-list|board|room|tutorial)-view\.ts$/;

const target = parseTarget(process.env.BUILD_TARGET);

const page: UserConfig = {
  // Selects the target's entry of `#platform` and `#platform-features` in package.json, so that no
  // other platform's code is bundled.
  resolve: {
    conditions: [`target-${target}`, ...defaultClientConditions],
  },
  envPrefix: 'BUILD_SDK_',
  // The game loads pictures, sounds and tables as bundles from /content, so there is no public
  // folder.
  publicDir: false,
  plugins: [
    withFirstPicture,
    withoutUnused,
    withEarlierScripts,
    fetchBeforeImport,
    notices,
    // Only the web server sends compressed files. All other targets are installed on the device.
    target === 'web' && precompress,
  ],
  build: {
    target: 'safari15',
    // Lower than `target`, so that a browser that is too old for the game can still show the
    // message that says so.
    cssTarget: 'safari11',
    outDir: 'dist',
    // Turns the size warning off, because `npm run bench` measures how much is sent.
    chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
    // Without these groups, each module that several windows share would need a request of its own.
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'index', tags: ['$initial'] },
            { name: 'main-screen', test: mainScreen },
          ],
        },
      },
    },
  },
  server: { watch: { ignored: ['**/build/**', '**/data/**', '**/dist/**'] } },
};

/**
 * Builds the server as one file that plain Node.js runs with the packages of `npm install
 * --omit=dev`.
 */
const server: UserConfig = {
  publicDir: false,
  build: {
    target: 'node20',
    outDir: 'build',
    emptyOutDir: false,
    rolldownOptions: { output: { entryFileNames: 'server.js' } },
  },
};

export default defineConfig(({ isSsrBuild }) => (isSsrBuild ? server : page));
