import { readFileSync } from 'node:fs';
import { defineConfig, type Plugin } from 'vite';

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

export default defineConfig({
  // The game's pictures, sounds and tables come as bundles from /content, not from a public folder.
  publicDir: false,
  plugins: [withFirstPicture],
  build: { target: 'es2022', outDir: 'dist' },
  server: { watch: { ignored: ['**/build/**', '**/data/**', '**/dist/**'] } },
});
