import { readFileSync } from 'node:fs';
import { defineConfig, type Plugin } from 'vite';

/** Made by the build of the content. */
const firstPicture = 'build/page/first-picture.webp';

/** The page shows the loading screen before anything else has arrived. */
const withFirstPicture: Plugin = {
  name: 'first-picture',
  transformIndexHtml() {
    const picture = `url(data:image/webp;base64,${readFileSync(firstPicture, 'base64')})`;
    const children = `:root { --first-picture: ${picture} }`;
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
