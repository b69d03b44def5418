import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import type { Plugin } from 'vite';

/**
 * Compresses the entry script with the best quality of Brotli, because every new player waits for
 * this script. The result is a tenth smaller than what the server can make while a player waits,
 * but takes seconds. The server finds it next to the script.
 */
export const precompress: Plugin = {
  name: 'precompress',
  apply: 'build',
  generateBundle: {
    // Runs after all plugins that still change the script.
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
