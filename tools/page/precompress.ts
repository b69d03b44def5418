import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import type { Plugin } from 'vite';

/**
 * Every new player waits for the entry script. Brotli at its best makes it a tenth smaller than the
 * server can while somebody waits, and takes seconds: so the build leaves that form beside it.
 */
export const precompress: Plugin = {
  name: 'precompress',
  apply: 'build',
  generateBundle: {
    // After all that still rewrites the script.
    order: 'post',
    async handler(_options, bundle) {
      for (const output of Object.values(bundle)) {
        if (output.type !== 'chunk' || !output.fileName.startsWith('assets/index-')) continue;
        const source = await promisify(brotliCompress)(output.code);
        this.emitFile({ type: 'asset', fileName: `${output.fileName}.br`, source });
      }
    },
  },
};
