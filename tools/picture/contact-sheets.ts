import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { basename } from 'node:path';
import sharp from 'sharp';
import { projectFolder } from '../content/paths';
import { assetPaths } from './content';
import type { Inspection } from './inspect';
import { loadScene } from './scene';

const COLUMNS = 5;
const ROWS = 2;
/** Of one picture on a sheet, and of the line that names it. */
const WIDTH = 375;
const CAPTION = 26;

interface Shot {
  readonly scene: string;
  readonly state: string;
}

interface Drawn extends Inspection {
  readonly title: string;
  /** Null when the scene failed. */
  readonly file: string | null;
}

/** Draws every shot of these scenes onto numbered sheets. Returns whether none showed a fault. */
export async function drawContactSheets(scenes: readonly string[], size: string): Promise<boolean> {
  const folder = `${projectFolder}/build/pictures/all-${size}`;
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(`${folder}/shots`, { recursive: true });

  const shots: Shot[] = [];
  for (const scene of scenes) {
    const { shots: states = [''] } = await loadScene(scene);
    shots.push(...states.map((state) => ({ scene, state })));
  }
  const drawn: Drawn[] = [];
  const queue = shots.entries();
  const work = async () => {
    for (const [index, shot] of queue) drawn[index] = await draw(shot, size, `${folder}/shots`);
  };
  await Promise.all(Array.from({ length: availableParallelism() }, work));

  const pictures = drawn.filter(({ file }) => file);
  for (let first = 0, sheet = 1; first < pictures.length; first += COLUMNS * ROWS, sheet++) {
    const file = `${folder}/${String(sheet).padStart(2, '0')}.png`;
    await writeSheet(pictures.slice(first, first + COLUMNS * ROWS), size, file);
  }
  console.log(`${pictures.length} pictures on the sheets of ${folder}`);
  for (const { title, faults } of drawn)
    for (const fault of faults) console.log(`${title}: ${fault}`);
  printMissing(new Set(drawn.flatMap(({ views }) => views)));
  return drawn.every(({ faults }) => faults.length === 0);
}

/** In a process of its own: a scene starts a game, and never ends it. */
async function draw({ scene, state }: Shot, size: string, folder: string): Promise<Drawn> {
  const title = state ? `${scene} ${state}` : scene;
  const file = `${folder}/${title.replace(/\W+/g, '-')}.png`;
  const args = [scene, '--state', state, '--size', size, '--out', file];
  const child = fork(`${import.meta.dirname}/main.ts`, args, { silent: true });
  let seen: Inspection | undefined;
  let errors = '';
  child.on('message', (inspection: Inspection) => {
    seen = inspection;
  });
  child.stdout?.resume();
  child.stderr?.on('data', (text) => {
    errors += text;
  });
  await once(child, 'close');
  if (seen) return { ...seen, title, file };
  const [reason = errors.trim()] = /^\w*Error.*/m.exec(errors) ?? [];
  return { title, file: null, views: [], faults: [reason] };
}

async function writeSheet(pictures: readonly Drawn[], size: string, out: string): Promise<void> {
  const [width = 1, height = 1] = size.split('x').map(Number);
  const cell = Math.round((WIDTH * height) / width) + CAPTION;
  const parts = await Promise.all(
    pictures.map(async ({ title, file }, index) => {
      const [left, top] = [(index % COLUMNS) * WIDTH, Math.floor(index / COLUMNS) * cell];
      const caption = `<svg width="${WIDTH}" height="${CAPTION}"><text x="6" y="19" font-size="17">${title}</text></svg>`;
      const picture = await sharp(file ?? '')
        .resize(WIDTH - 4)
        .toBuffer();
      return [
        { input: Buffer.from(caption), left, top },
        { input: picture, left, top: top + CAPTION },
      ];
    }),
  );
  const create = { width: COLUMNS * WIDTH, height: ROWS * cell, channels: 3 } as const;
  await sharp({ create: { ...create, background: '#fff' } })
    .composite(parts.flat())
    .toFile(out);
}

function printMissing(shown: ReadonlySet<string>): void {
  const views = assetPaths('prefab').map((path) => basename(path));
  const missing = views.filter((name) => name.endsWith('_view') && !shown.has(name));
  if (missing.length > 0) console.log(`On no picture: ${[...new Set(missing)].join(', ')}`);
}
