import '../../src/engine/host/node/environment';
import { parseArgs } from 'node:util';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { Life } from './life';
import type { MoveKind } from './moves';
import { ScreenGame } from './screen-game';

/**
 * npm run play -- [--seed 1] [--hours 1] [--faults] [--touch]: plays, and tells in short how it went;
 * with `touch` on the screens of the whole game instead of its rules alone.
 */
const { values } = parseArgs({
  options: {
    seed: { type: 'string', default: '1' },
    hours: { type: 'string', default: '1' },
    faults: { type: 'boolean', default: false },
    touch: { type: 'boolean', default: false },
  },
});

const counts = new Map<string, number>();
const count = (what: string): void => void counts.set(what, (counts.get(what) ?? 0) + 1);
const told: ReadonlySet<MoveKind> = new Set(['nextRoom', 'refill']);

const life = new Life({
  seed: Number(values.seed),
  faults: values.faults,
  ...(values.touch && { makeGame: (phone) => new ScreenGame(phone) }),
  onMove: ({ kind }) => {
    count(kind);
    if (told.has(kind)) note(kind);
  },
  onRest: (why) => note(`rests: ${why}`),
  onTrouble: count,
});

// Whatever a killed app leaves unfinished finds nothing where it was.
process.on('unhandledRejection', (error) => {
  if (!life.game.isDead) throw error;
});

const start = performance.now();
await life.begin();
try {
  await life.playUntil(() => life.played >= Number(values.hours) * 3600);
} catch (error) {
  console.error(String(error));
  process.exitCode = 1;
  if (life.game instanceof ScreenGame)
    await life.game.savePicture(`build/pictures/play-${values.seed}.png`);
}
note('stops');
for (const [what, times] of counts) console.log(`${String(times).padStart(6)}  ${what}`);
const seconds = (performance.now() - start) / 1000;
console.log(`${Math.round(life.played / seconds)} times as fast as a person`);
await life.end();

function note(what: string): void {
  const { level } = PlayerManager.instance.userData;
  const { resData } = PlayerManager.instance.userData;
  const [energy, stars] = [ResourceType.Power, ResourceType.Star].map((type) =>
    resData.getResourceByType(type),
  );
  const time = new Date(life.world.now + 8 * 3_600_000)
    .toISOString()
    .slice(5, 16)
    .replace('T', ' ');
  const minutes = (life.played / 60).toFixed(0).padStart(4);
  console.log(`${time} ${minutes} min  level ${level}  ${energy} energy  ${stars} stars  ${what}`);
}
