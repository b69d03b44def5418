import { readFile } from 'node:fs/promises';
import type { HttpRequest } from '../../src/engine/host/host';
import { fileFaults } from './file-faults';

/** Stands in for the content server: replies with the files of the latest content build. */
export const contentServer = {
  request: (request: HttpRequest) =>
    fileFaults.sendThroughFaults(request, async ({ url }) => {
      const path = new URL(url, 'http://content').pathname;
      return { status: 200, bytes: new Uint8Array(await readFile(`build${path}`)) };
    }),
};
