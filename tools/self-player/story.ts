/*
 * Plays one life for each job that `serve` hands over and answers with its course. `Life` reports
 * moves and rests through callbacks, which fill the lists while `playUntil` runs; the list of
 * rooms also decides when play ends. The environment is imported first, so that its side effects
 * happen before the game's modules load.
 */
import '../../src/engine/host/node/environment';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { serve } from '../run/threads';
import { Life } from './life';

/** What a minute of play has come to. */
export interface Minute {
  readonly level: number;
  readonly energy: number;
  /** Earned since the beginning. */
  readonly stars: number;
  readonly orders: number;
}

export interface Rest {
  readonly minute: number;
  readonly why: 'energy' | 'producers';
}

/** How one player came through the rooms. */
export interface Story {
  readonly seed: number;
  readonly minutes: readonly Minute[];
  /** Minutes of play, and days since the first one, until each room was done. */
  readonly rooms: readonly { readonly minute: number; readonly day: number }[];
  readonly rests: readonly Rest[];
  readonly refills: number;
}

export interface StoryJob {
  readonly seed: number;
  readonly rooms: number;
}

const DAY = 86_400_000;

serve(async ({ seed, rooms: wanted }: StoryJob): Promise<Story> => {
  const minutes: Minute[] = [];
  const rooms: Story['rooms'][number][] = [];
  const rests: Rest[] = [];
  let orders = 0;
  let refills = 0;
  const life = new Life({
    seed,
    onMove: ({ kind }) => {
      if (kind === 'deliver') orders++;
      if (kind === 'refill') refills++;
      const minute = life.played / 60;
      // Adds at most one room per move, stamped with the time of that move.
      if (life.roomsDone > rooms.length) {
        rooms.push({ minute, day: (life.world.now - begin) / DAY });
      }
      // Keeps each index equal to its minute. With 3 entries and a move at minute 5.2, entries 3,
      // 4 and 5 all get the present state.
      while (minutes.length <= minute) minutes.push(look(orders));
    },
    onRest: (why) => rests.push({ minute: life.played / 60, why }),
  });
  // Has to be set before the first move, because `onMove` counts a room's days from it.
  const begin = life.world.now;
  await life.begin();
  try {
    await life.playUntil(() => rooms.length >= wanted);
  } finally {
    // Also runs when play throws; the error still goes on to `serve`.
    await life.end();
  }
  return { seed, minutes, rooms, rests, refills };
});

function look(orders: number): Minute {
  const { level, playerData, resData } = PlayerManager.instance.userData;
  const energy = resData.getResourceByType(ResourceType.Power);
  return { level, energy, stars: playerData.totalBornStar, orders };
}
