// A process of `played-world.ts`, as a game can run only once in each.
import '../../src/engine/host/node/environment';
import { readScheduleNames } from '../../server/calendar';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { PlayerManager } from '../../src/player/player-manager';
import { passGuides } from '../../tests/support/guided-player';
import { Session } from '../bot/session';
import { temperamentNamed } from '../bot/temperaments';
import { type Career, saveWorld } from './played-world';

const [file = '', career = ''] = process.argv.slice(2);
const { seed, days, temperament, events, untaught }: Career = JSON.parse(career);

Logger.setLogLevel(LoggerLevel.ONLINE);
const session = new Session({
  seed: Number(seed),
  hasQuickFinger: true,
  temperament: temperamentNamed(temperament),
  ...(events && { events: readScheduleNames(events) }),
});
await session.begin();
await session.playUntil(() => session.world.days >= Number(days));
// Without a screen it was told and taught nothing. What is left out here, it learns in the lab.
PlayerManager.instance.userData.playerData.watchedStory = true;
passGuides(untaught?.split(','));
await session.returnAfter(60);
const { phone, operator, world } = session;
const texts = new Map(phone.texts.keys().map((key) => [key, phone.texts.read(key) ?? '']));
saveWorld(file, { time: world.now, stored: operator.server.backUp(), texts });
process.exit();
