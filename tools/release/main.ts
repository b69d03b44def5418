// npm run release: closes the current release. Adds its new content to the ledger
// (content/releases.json). Also stores the release's game, and the record of a bot that has played
// it, because the tests try the next release with both.
import '../../src/engine/host/node/environment';
import { rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { releases } from '../../content/releases';
import { gameConfig } from '../../content/tables/game-config';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { PlayerManager } from '../../src/player/player-manager';
import { release } from '../../src/protocol/release';
import { saveRecord, saveRelease } from '../../tests/releases/bundle';
import { bundleForNode } from '../bot/bundle';
import { Session } from '../bot/session';
import { temperaments } from '../bot/temperaments';
import { Faults } from '../content/faults';
import { projectFolder } from '../content/paths';
import { checkReleases, findAdditions } from '../content/releases/check-releases';
import { describeWholeRelease } from '../content/releases/tree';

/**
 * Number of days that the bot plays. In a month of the calendar, it takes part in every live event.
 */
const DAYS = 28;

const tree = describeWholeRelease(gameConfig);
const faults = new Faults();
checkReleases(faults, tree);
if (release <= releases.length) {
  faults.add(
    'src/protocol/release.ts',
    '',
    `release ${release} is closed already`,
    `Raise "release" to ${releases.length + 1}`,
  );
}
if (faults.lines.length > 0) {
  console.error(faults.lines.join('\n'));
  process.exit(1);
}

console.log(`A bot plays ${DAYS} days, and its record is kept for the tests …`);
Logger.setLogLevel(LoggerLevel.ONLINE);
const session = new Session({
  seed: release,
  hasQuickFinger: true,
  temperament: temperaments.paying,
});
await session.begin();
await session.playUntil(() => session.world.days >= DAYS);
await session.checkMoveToNewPhone();
saveRecord(release, Buffer.concat([...PlayerManager.instance.userData.encodeAll().values()]));
await session.end();

const script = await bundleForNode(join(projectFolder, 'tests/releases/game.ts'), 'web', {
  isForKeeping: true,
});
saveRelease(script);
rmSync(dirname(script), { recursive: true });

const ledger = [...releases, findAdditions(tree)];
writeFileSync(join(projectFolder, 'content/releases.json'), `${JSON.stringify(ledger, null, 2)}\n`);
console.log(
  `Release ${release} is closed. Commit content/releases.json and tests/releases/, then build the release.`,
);
process.exit();
