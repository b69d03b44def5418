import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, normalizePath, type Plugin, type Rolldown } from 'vite';
import { readComponents } from '../content/components';
import { projectFolder } from '../content/paths';

/** `draw-shot.ts` with the game and all scenes, as the text of one CommonJS module. */
export async function bundleGame(): Promise<string> {
  const { output } = (await build({
    configFile: false,
    root: projectFolder,
    logLevel: 'error',
    publicDir: false,
    plugins: [asFromSources],
    // These two keep state, which one game must not leave to the next.
    ssr: { noExternal: ['pixi.js', 'protobufjs'] },
    build: {
      ssr: `${import.meta.dirname}/draw-shot.ts`,
      target: 'node20',
      write: false,
      rolldownOptions: {
        treeshake: false,
        output: { format: 'cjs', codeSplitting: false, strictExecutionOrder: true },
      },
    },
  })) as Rolldown.RolldownOutput;
  return output[0].code;
}

/** Keeps working what looks for files beside its own source. */
const asFromSources: Plugin = {
  name: 'as-from-sources',
  enforce: 'pre',
  load: {
    filter: { id: /tools\/content\/component-classes\.ts$/ },
    handler: () =>
      [`${projectFolder}/src/engine/host/node/environment.ts`, ...readComponents().files]
        .map((file) => `import ${JSON.stringify(normalizePath(file))};`)
        .join('\n'),
  },
  transform: {
    filter: { code: /import\.meta\.(url|dirname)/ },
    handler: (code, id) =>
      code
        .replaceAll('import.meta.url', JSON.stringify(pathToFileURL(id)))
        .replaceAll('import.meta.dirname', JSON.stringify(dirname(id))),
  },
};
