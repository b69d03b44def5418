import { readdirSync } from 'node:fs';
import { mkdir, mkdtemp } from 'node:fs/promises';
import { dirname, join, relative } from 'node:path';
import { build, defaultServerConditions, normalizePath, type Plugin } from 'vite';
import { standInSettings } from '../../stand-ins/settings';
import { projectFolder } from '../content/paths';
import type { Target } from '../platforms/targets';

const here = import.meta.dirname;

/**
 * Makes sources work in a bundle even if they look for files next to them. The bot's features are
 * listed while bundling. `import.meta.url` and `import.meta.dirname` become paths relative to the
 * bundle, so that the bundle also runs in another copy of the project.
 */
const keepPathsPlugin = (outDir: string): Plugin => ({
  name: 'in-place',
  load(id) {
    if (id !== join(here, 'find-features.ts')) return null;
    const files = readdirSync(join(here, 'features')).filter((file) => file.endsWith('.ts'));
    return [
      ...files.sort().map((file, at) => `import { feature as f${at} } from './features/${file}';`),
      `export const featureFactories = [${files.map((_, at) => `f${at}`)}];`,
    ].join('\n');
  },
  transform: {
    filter: { code: /import\.meta\.(url|dirname)/ },
    handler: (code, id) => {
      const file = JSON.stringify(normalizePath(relative(outDir, id)));
      const folder = JSON.stringify(`/${normalizePath(relative(outDir, dirname(id)))}`);
      return {
        code: code
          .replaceAll('import.meta.url', `new URL(${file}, import.meta.url).href`)
          .replaceAll('import.meta.dirname', `(import.meta.dirname + ${folder})`),
        map: null,
      };
    },
  },
});

/**
 * Bundles the bot, a platform's build of the game and the server into one script. It starts and
 * runs faster than the sources, and a long run isn't affected when somebody edits them.
 */
export const bundleBot = (target: Target): Promise<string> =>
  bundleForNode(join(here, 'play.ts'), target);

/**
 * Bundles a source and a platform's build of the game into one script, in a new folder that the
 * caller removes. With `isForKeeping`, the script is small and contains only the project's own
 * code.
 */
export async function bundleForNode(
  source: string,
  target: Target,
  { isForKeeping = false } = {},
): Promise<string> {
  // The folder is inside the project, so that the script finds the installed packages.
  const parent = join(projectFolder, 'build');
  await mkdir(parent, { recursive: true });
  const outDir = await mkdtemp(join(parent, 'bot-'));
  const settings = target === 'web' ? {} : standInSettings;
  await build({
    configFile: false,
    root: projectFolder,
    publicDir: false,
    logLevel: 'error',
    plugins: [keepPathsPlugin(outDir)],
    define: Object.fromEntries(
      Object.entries(settings).map(([name, value]) => [
        `import.meta.env.${name}`,
        JSON.stringify(value),
      ]),
    ),
    ssr: {
      // PixiJS is put into the bundle, because its hundreds of small files take longer to load than
      // everything else.
      noExternal: isForKeeping ? [] : ['pixi.js'],
      resolve: { conditions: [`target-${target}`, ...defaultServerConditions] },
    },
    build: {
      ssr: source,
      target: 'node20',
      minify: isForKeeping,
      outDir,
      rolldownOptions: { output: { entryFileNames: 'script.js', codeSplitting: false } },
    },
  });
  return join(outDir, 'script.js');
}
