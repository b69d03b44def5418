import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { Calendar, readScheduleNames } from '../../../server/calendar';
import { startServerOn } from '../../../server/start-server';
import { staticFiles } from '../../../server/static';
import { Store } from '../../../server/store/store';
import { GamePage } from '../../../tests/browser/game-page';
import { WebkitPage } from '../../../tests/browser/webkit-page';
import { projectFolder } from '../../content/paths';
import { MemoryDatabase } from '../memory-database';
import { options, positive } from '../play-options';
import { START } from '../world';
import { buildPage } from './build';
import { TIME } from './time';

const browsers = {
  async webkit(address: string) {
    const page = await WebkitPage.launch();
    await page.open(address);
    return page;
  },
  async chromium(address: string) {
    const page = await GamePage.launch({ isNew: true, isSmall: true });
    await page.page.goto(address);
    return page;
  },
};

// One player in a browser: prints a line for each level, and ends with a table of the moves.
const { browser, seed, hours, temperament = 'frugal', events } = options;
if (browser !== 'webkit' && browser !== 'chromium') {
  throw new Error(`No browser "${browser}": ${Object.keys(browsers).join(', ')}.`);
}
if (options.faults || options.seeds || options.platform) {
  throw new Error('In a browser one player plays the web build, without faults.');
}
const folder = join(projectFolder, 'build/bot-page');
await buildPage(folder);

let now = START;
const server = await startServerOn(new Store(new MemoryDatabase(new Map())), {
  port: 0,
  standIns: true,
  clock: () => now,
  calendar: events ? Calendar.running(readScheduleNames(events), now / 1000) : undefined,
  async openPage(http) {
    http.prependListener('request', ({ headers }) => {
      now = Math.max(now, Number(headers[TIME] ?? 0));
      // By it the server would take friends, who ask from the same page, for the player.
      delete headers.cookie;
    });
    return { handler: staticFiles('/', folder), close: async () => {} };
  },
});
const query = new URLSearchParams({ seed, hours: String(positive(hours)), temperament });
const page = await browsers[browser](`${server.address}/?${query}`);

try {
  for (let level = 0, isOver = false; !isOver; await sleep(1000)) {
    const player = await page.evaluate(() => window.player);
    if (!player) continue;
    if (player.level > level) {
      level = player.level;
      console.log(`Level ${level} after ${player.minutes} minutes, ${player.rooms} rooms done`);
      await page.picture(`play-${browser}-${seed}-level-${level}`);
    }
    if (player.end === null) continue;
    isOver = true;
    console.log(`\n${player.end}`);
    if (player.finding) await page.picture(`play-${seed}`);
    const findings = [player.finding, ...page.errors].filter(Boolean);
    if (findings.length > 0) process.exitCode = 1;
    console.error(findings.join('\n'));
  }
} finally {
  await page.close();
  await server.close();
}
