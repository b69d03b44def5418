import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, normalizePath, type Plugin, type Rolldown } from 'vite';
import { readComponents } from '../content/components';
import { projectFolder } from '../content/paths';

/**
 * Bundles `draw-shot.ts`, the game and all scenes into one CommonJS module, and returns its code.
 */
export async function bundleGame(): Promise<string> {
  const { output } = (await build({
    configFile: false,
    root: projectFolder,
    logLevel: 'error',
    publicDir: false,
    plugins: [asFromSources],
    // These packages belong in the bundle, because they keep state that one game must not pass on
    // to the next.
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

/** Lets code find the files next to its own source, although it runs from the bundle. */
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
