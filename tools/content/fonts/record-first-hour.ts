import '../../../src/engine/host/node/environment';
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { fonts } from '../../../src/engine/draw/text/fonts';
import { findVisibleNode } from '../../../src/engine/host/node/finger';
import { PlayerManager } from '../../../src/player/player-manager';
import { faces } from './faces';

// npx tsx tools/content/fonts/record-first-hour.ts: lets the bot play the first hour by touch, and
// writes the characters that it sees to first-hour.ts. The content build puts them into the first
// files of the fonts.

type Stage = 0 | 1 | 2;

/** Returns 0 on the first screens, 1 during the first lessons, and 2 after them. */
function currentStage(): Stage {
  if (!findVisibleNode('main_view') && !findVisibleNode('board_view')) return 0;
  return PlayerManager.instance.userData.level < 2 ? 1 : 2;
}

const read = new Map(faces.map(({ family }) => [family, new Map<string, Stage>()]));
let latest: Stage = 0;

const prepare = fonts.canPaintOrRequestFonts.bind(fonts);
fonts.canPaintOrRequestFonts = (family, text) => {
  const characters = read.get(family);
  for (const character of text.replace(/[\0-\x7f]+/g, '')) {
    if (!characters || characters.has(character)) continue;
    latest = Math.max(latest, currentStage()) as Stage;
    characters.set(character, latest);
  }
  return prepare(family, text);
};

process.on('exit', () => {
  const lines = [...read].map(([family, characters]) => {
    const shards = [0, 1, 2].map((stage) =>
      [...characters.keys()]
        .filter((one) => characters.get(one) === stage)
        .sort()
        .join(''),
    );
    return `  '${family}': [\n${shards.map((text) => `    '${text}',\n`).join('')}  ],\n`;
  });
  writeFileSync(
    fileURLToPath(new URL('./first-hour.ts', import.meta.url)),
    `/**
 * The characters that a new player reads in each font: on the first screens, in the first lessons,
 * and in the rest of the first hour. Written by record-first-hour.ts.
 */
export const firstHour: Readonly<Record<string, readonly string[]>> = {\n${lines.join('')}};\n`,
  );
});
process.argv.push('--touch', '--hours', '1');
await import('../../bot/main');
