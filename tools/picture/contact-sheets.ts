import { mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { createCanvas } from '@napi-rs/canvas';
import sharp from 'sharp';
import { provideSystemFont } from '../../src/engine/host/node/system-font';
import { Painter } from './painter';
import { argumentsToDraw, type Inspection, type Shot, type ShotJob } from './shot';

const COLUMNS = 5;
const PER_SHEET = 10;
/**
 * Pixels: the width of a picture on the sheet, the gap next to it, and the height of the line with
 * its name.
 */
const WIDTH = 390;
const GAP = 8;
const CAPTION = 30;

interface SheetOptions
  extends Pick<ShotJob, 'width' | 'height' | 'safeArea' | 'turnedFrom' | 'wait'> {
  /** Number of processes that draw at the same time. */
  readonly jobs: number;
  readonly folder: string;
}

interface Drawn extends Shot, Inspection {
  /** Path of the picture's file, or null if the scene failed. */
  readonly file: string | null;
}

/**
 * Draws all shots of the given scenes onto numbered sheets, and writes a report next to them.
 * Without names, draws all scenes, and reports windows that are on no picture. Returns whether
 * there were no faults.
 */
export async function drawContactSheets(
  bundle: string,
  names: readonly string[],
  options: SheetOptions,
): Promise<boolean> {
  const { scenes, windows } = await Painter.readCatalog(bundle);
  const shots = (names.length > 0 ? names : Object.keys(scenes)).flatMap((name) => {
    if (!scenes[name])
      throw new Error(`There is no scene "${name}". npm run picture lists all scenes.`);
    return scenes[name].map((state) => ({ name, state }));
  });
  const { folder } = options;
  mkdirSync(`${folder}/shots`, { recursive: true });
  const drawn = await drawShots(bundle, shots, options);
  const sheets = await writeSheets(drawn, options);

  const shown = new Set(drawn.flatMap((shot) => shot.windows));
  const missing = names.length > 0 ? [] : windows.filter((name) => !shown.has(name));
  const faults = [...faultLines(drawn), ...missing.map((name) => `window on no picture: ${name}`)];
  const summary = `${shots.length} shots, ${sheets.length} sheets, ${faults.length} faults`;
  writeFileSync(`${folder}/report.txt`, [summary, '', ...faults, '', ...sheets, ''].join('\n'));
  console.log([...faults, `${summary}: ${folder}`].join('\n'));
  return faults.length === 0;
}

async function drawShots(
  bundle: string,
  shots: readonly Shot[],
  { jobs, folder, ...settings }: SheetOptions,
): Promise<Drawn[]> {
  const draw = async (painter: Painter, shot: Shot): Promise<Drawn> => {
    const file = `${folder}/shots/${[shot.name, shot.state].filter(Boolean).join('.')}.png`;
    try {
      return { ...shot, file, ...(await painter.draw({ ...shot, ...settings, file })) };
    } catch (error) {
      const { message } = error as Error;
      const [reason = message] = /^\w*Error.*/m.exec(message) ?? [];
      return { ...shot, file: null, windows: [], faults: [`not drawn: ${reason}`] };
    }
  };
  const drawn: Drawn[] = [];
  const queue = shots.entries();
  const work = async () => {
    const painter = new Painter(bundle, 'ignore');
    for (const [index, shot] of queue) drawn[index] = await draw(painter, shot);
    painter.close();
  };
  await Promise.all(Array.from({ length: jobs }, work));
  return drawn;
}

/** Returns one line for each fault, even if several shots show it. */
function faultLines(drawn: readonly Drawn[]): string[] {
  return [...new Set(drawn.flatMap(({ faults }) => faults))].sort().map((fault) => {
    const [first, ...others] = drawn
      .filter(({ faults }) => faults.includes(fault))
      .map(argumentsToDraw);
    return `${fault}  [${first}${others.length > 0 ? `, and ${others.length} more` : ''}]`;
  });
}

/** Returns a line for each sheet, with the shots that it contains. */
async function writeSheets(drawn: readonly Drawn[], options: SheetOptions): Promise<string[]> {
  const { folder } = options;
  for (const old of readdirSync(folder)) if (/^\d+-.+\.png$/.test(old)) rmSync(`${folder}/${old}`);
  const lines: string[] = [];
  for (let first = 0; first < drawn.length; first += PER_SHEET) {
    const shots = drawn.slice(first, first + PER_SHEET);
    const scenes = [...new Set(shots.map(({ name }) => name))].join('+');
    const file = `${String(lines.length + 1).padStart(2, '0')}-${scenes}.png`;
    await (await composeSheet(shots, options)).toFile(`${folder}/${file}`);
    lines.push(`${file}: ${shots.map(({ name, state }) => `${name} ${state}`.trim()).join(', ')}`);
  }
  return lines;
}

async function composeSheet(shots: readonly Drawn[], { width, height }: SheetOptions) {
  const cell = { width: WIDTH + GAP, height: Math.round((WIDTH * height) / width) + CAPTION };
  const parts = shots.map(async (shot, index) => {
    const left = (index % COLUMNS) * cell.width;
    const top = Math.floor(index / COLUMNS) * cell.height;
    const caption = { input: drawCaption(argumentsToDraw(shot)), left, top };
    if (!shot.file) return [caption];
    const picture = await sharp(shot.file).resize(WIDTH).toBuffer();
    return [caption, { input: picture, left, top: top + CAPTION }];
  });
  const size = {
    width: Math.min(shots.length, COLUMNS) * cell.width,
    height: Math.ceil(shots.length / COLUMNS) * cell.height,
  };
  const sheet = sharp({ create: { ...size, channels: 3, background: '#fff' } });
  return sheet.composite((await Promise.all(parts)).flat());
}

function drawCaption(title: string): Buffer {
  provideSystemFont();
  const canvas = createCanvas(WIDTH, CAPTION);
  const pen = canvas.getContext('2d');
  pen.font = '18px sans-serif';
  pen.fillText(title, 4, 22);
  return canvas.toBuffer('image/png');
}
