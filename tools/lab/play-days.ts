// `played-world.ts` runs this in a process of its own, because the game can start only once in each
// process.
import '../../src/engine/host/node/environment';
import { parseEventsSetting } from '../../server/calendar';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { PlayerManager } from '../../src/player/player-manager';
import { markGuidesSeen } from '../../tests/support/guided-player';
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
  ...(events && { events: parseEventsSetting(events) }),
});
await session.begin();
await session.playUntil(() => session.world.days >= Number(days));
// The bot played without a screen, so the player hasn't seen the opening story or any guide. Mark
// them as seen, except for the lessons that should appear in the lab.
PlayerManager.instance.userData.playerData.watchedStory = true;
markGuidesSeen(untaught?.split(','));
await session.closeAndReopenAfter(60);
const { phone, operator, world } = session;
const texts = new Map(phone.texts.keys().map((key) => [key, phone.texts.read(key) ?? '']));
saveWorld(file, { time: world.now, stored: operator.server.backUp(), texts });
process.exit();
