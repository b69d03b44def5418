import { readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { defaultClientConditions, defineConfig, type Plugin, type UserConfig } from 'vite';
import { pruneEarlierBuilds } from './tools/content/earlier-builds.ts';
import { writeDigests } from './tools/page/digests.ts';
import { fetchBeforeImport } from './tools/page/fetch-before-import.ts';
import { notices } from './tools/page/notices.ts';
import { precompress } from './tools/page/precompress.ts';
import { readTarget } from './tools/platforms/targets.ts';

/** As CSS writes a file of the page, which the build of the content made. */
const inline = (type: string, file: string): string =>
  `url(data:${type};base64,${readFileSync(`build/page/${file}`, 'base64')})`;

/** The page shows the loading screen before anything else has arrived. */
const withFirstPicture: Plugin = {
  name: 'first-picture',
  transformIndexHtml() {
    const font = `font-family: First; src: ${inline('font/woff2', 'first-font.woff2')}`;
    const picture = `--first-picture: ${inline('image/webp', 'first-picture.webp')}`;
    const children = `@font-face { ${font} } :root { ${picture} }`;
    return [{ tag: 'style', injectTo: 'head-prepend', children }];
  },
};

/** What packages bring and the game never runs. */
const unused = [
  // protobufjs: a class for numbers of 64 bits, which the game's codec switches off.
  /^long$/,
  // PixiJS: its own touches, readers for the blind, filters and sheets of pictures.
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

/** Pages that are open load the code of a window when they first show it. */
const withEarlierScripts: Plugin = {
  name: 'earlier-scripts',
  apply: 'build',
  config: () => ({ build: { emptyOutDir: false } }),
  writeBundle({ dir = '' }, bundle) {
    const assets = Object.keys(bundle).filter((file) => dirname(file) === 'assets');
    const names = assets.map((file) => basename(file));
    const folder = join(dir, 'assets');
    pruneEarlierBuilds(folder, [...names, writeDigests(folder, names)]);
  },
};

/** The views that the player finds after the start, with all that they need. */
const mainScreen =
  /\/(tab|status-bar|main|animation|screen-touch|unclaimed-item-list|board|room|tutorial)-view\.ts$/;

const target = readTarget(process.env.BUILD_TARGET);

const page: UserConfig = {
  // Chooses `#platform` and `#platform-features`, so that no other platform's code is bundled.
  resolve: {
    conditions: [`target-${target}`, ...defaultClientConditions],
  },
  envPrefix: 'BUILD_SDK_',
  // The game's pictures, sounds and tables come as bundles from /content, not from a public folder.
  publicDir: false,
  plugins: [
    withFirstPicture,
    withoutUnused,
    withEarlierScripts,
    fetchBeforeImport,
    notices,
    // The others lie on the device.
    target === 'web' && precompress,
  ],
  build: {
    target: 'safari15',
    // What is older can at least show that it is too old.
    cssTarget: 'safari11',
    outDir: 'dist',
    // What is sent is measured by `npm run bench`.
    chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
    // Else each module that a window shares with others would be a request of its own.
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

/** One file that plain Node runs, with the packages of `npm install --omit=dev`. */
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
