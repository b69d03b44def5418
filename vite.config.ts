import { defineConfig } from 'vite';

export default defineConfig({
  // The game's pictures, sounds and tables come as bundles from /content, not from a public folder.
  publicDir: false,
  build: { target: 'es2022', outDir: 'dist' },
  server: { watch: { ignored: ['**/build/**', '**/data/**', '**/dist/**'] } },
});
