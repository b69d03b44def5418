import '../../src/engine/host/node/environment';
import { PlayerManager } from '../../src/player/player-manager';
import { RecordSync } from '../../src/player/record-sync';
import { roomsDone } from './features/rooms';
import { Session } from './session';

/** What a player had reached right after delivering an order or building an object. */
export interface Milestone {
  /** Days since the midnight before the start. */
  readonly days: number;
  /** Minutes of play. */
  readonly minutes: number;
  readonly level: number;
  /** All stars that the player has earned, including those already spent. */
  readonly stars: number;
  readonly orders: number;
  /**
   * Objects that the player has built, including those in the rooms of cups. On a day that is spent
   * on a cup, the player earns stars only for the cup's room.
   */
  readonly builds: number;
  readonly rooms: number;
}

/** One player's progress through the rooms. */
export interface Career {
  readonly milestones: readonly Milestone[];
  /**
   * For each sitting, the minute of play at which it ended. A sitting is the time for which the
   * player looks at the game without a longer rest.
   */
  readonly sittings: readonly number[];
  readonly restsForProducers: number;
}

export interface CareerJob {
  readonly seed: number;
  readonly rooms: number;
}

/** A player who needs more days than this is stuck. */
const MAX_DAYS = 120;
const BUILDS = ['build', 'build in a cup'];

// No app is killed here, so nothing has to be saved on the phone. Saving every second would take
// half of the run's time.
RecordSync.prototype.saveLocally = () => true;

export async function playCareer({ seed, rooms }: CareerJob): Promise<Career> {
  const milestones: Milestone[] = [];
  const sittings: number[] = [];
  let restsForProducers = 0;
  const session: Session = new Session({
    seed,
    keepsBooks: false,
    onMove({ name }) {
      if (name === 'deliver' || BUILDS.includes(name)) milestones.push(milestoneOf(session));
    },
    onRest(why) {
      sittings.push(session.secondsPlayed / 60);
      if (why === 'producers') restsForProducers++;
      if (session.world.days > MAX_DAYS)
        throw new Error(
          `The player of seed ${seed} has not finished the rooms after ${MAX_DAYS} days.`,
        );
    },
  });
  await session.begin();
  try {
    await session.playUntil(() => roomsDone() >= rooms);
  } finally {
    await session.end();
  }
  return { milestones, sittings, restsForProducers };
}

function milestoneOf({ world, secondsPlayed, tally }: Session): Milestone {
  const { level, playerData } = PlayerManager.instance.userData;
  return {
    days: world.days,
    minutes: secondsPlayed / 60,
    level,
    stars: playerData.totalBornStar,
    orders: tally.moves.amount('deliver'),
    builds: BUILDS.reduce((sum, name) => sum + tally.moves.amount(name), 0),
    rooms: roomsDone(),
  };
}
