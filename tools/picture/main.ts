import { availableParallelism } from 'node:os';
import { parseArgs } from 'node:util';
import type { Size } from '../../src/engine';
import { projectFolder } from '../content/paths';
import { bundleGame } from './bundle-game';
import { Painter } from './painter';

/**
 * Draws a scene or a prefab to build/pictures/NAME.png. Without a name, lists all scenes and
 * prefabs. With --all, draws contact sheets of the named scenes, or of all scenes.
 *
 * - npm run picture -- NAME [--state x] [--size 750x1624] [--wait seconds] [--out file]
 * - npm run picture -- --all [SCENE…] [--size 750x1624] [--jobs processes] [--out folder]
 *
 * Both also accept --turned-from 1000x750 for a screen that had another size at first, and
 * --covered 88,68 for a notch and a home bar of these heights.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    all: { type: 'boolean', default: false },
    state: { type: 'string', default: '' },
    size: { type: 'string', default: '750x1624' },
    'turned-from': { type: 'string' },
    covered: { type: 'string', default: '0,0' },
    wait: { type: 'string', default: '0.1' },
    jobs: { type: 'string', default: `${availableParallelism()}` },
    out: { type: 'string' },
  },
});

const turnedFrom = values['turned-from'] ? parseSize(values['turned-from']) : undefined;
const jobs = Number(values.jobs);
if (!(jobs >= 1)) throw new Error(`--jobs is "${values.jobs}", not a number of processes.`);
const [top = 0, bottom = 0] = values.covered.split(',').map(Number);
const safeArea = { top, bottom };
const settings = { ...parseSize(values.size), safeArea, turnedFrom, wait: Number(values.wait) };
const pictures = `${projectFolder}/build/pictures`;
const bundle = await bundleGame();

const [name] = positionals;
await (values.all ? drawAll() : name ? draw(name) : printCatalog()).catch((error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
});

function parseSize(text: string): Size {
  const [width = 0, height = 0] = text.split('x').map(Number);
  if (!(width > 0 && height > 0))
    throw new Error(`"${text}" is not a size. Write it like 750x1624.`);
  return { width, height };
}

async function draw(name: string): Promise<void> {
  const file = values.out ?? `${pictures}/${name.replaceAll('/', '.')}.png`;
  const painter = new Painter(bundle, 'inherit');
  const job = { ...settings, name, state: values.state, file };
  const { faults } = await painter.draw(job).finally(() => painter.close());
  console.log([...faults, file].join('\n'));
}

async function drawAll(): Promise<void> {
  const { drawContactSheets } = await import('./contact-sheets');
  const folder = values.out ?? `${pictures}/${positionals.join('+') || 'all'}-${values.size}`;
  const isSound = await drawContactSheets(bundle, positionals, { ...settings, jobs, folder });
  process.exitCode = isSound ? 0 : 1;
}

async function printCatalog(): Promise<void> {
  const { scenes, prefabs } = await Painter.readCatalog(bundle);
  console.log('Scenes and their states:');
  for (const [scene, states] of Object.entries(scenes)) console.log(`  ${scene}:`, ...states);
  console.log('Prefabs:', ...prefabs.map((path) => `\n  ${path}`));
}
