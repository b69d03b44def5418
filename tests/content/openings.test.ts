import { expect, test } from 'vitest';
import { CALENDAR_START, type ScheduleName, schedules } from '../../content/calendar';
import { gameConfig } from '../../content/tables/game-config';
import { BANK_LEVEL, DREAM_LEVEL, tuning } from '../../content/tables/tunables';
import { Calendar } from '../../server/calendar';
import { currentOrNextWeekendGift } from '../../server/features/limit-gift';
import type { TunableName } from '../../src/config/tunable-ids';
import { pbMsg } from '../../src/protocol/messages';
import { GiftBoxTriggerType } from '../../src/store/gift-packs/pack-define';

const tables = pbMsg.ClientConfig.fromObject(gameConfig);

/**
 * A feature and the level at which new players get it. A feature with a schedule counts only on the
 * days on which its live event is open.
 */
type Opening = readonly [name: string, level: number, schedule?: ScheduleName];

const event = (name: ScheduleName, level: TunableName): Opening => [name, tuning[level], name];

/**
 * The league, the weekly sign-in, the daily pass, and the jigsaw or scratch card all open at this
 * level. Their windows appear one at a time (`activities/popups`), and no other feature may open at
 * the same level.
 */
const events: Opening = ['the first events', tuning.eventLevel];

const toPlay: readonly Opening[] = [
  ['bubbles', tuning.guideLevelLimit],
  ['the double bet', tuning.doubleBetLevel],
  events,
  event('firefly', 'fireflyLevel'),
  event('workshop', 'workshopLevel'),
  ['cups', tuning.cupLevel],
  ['daily tasks', tuning.taskPassLevel],
  event('spaceTravel', 'spaceLevel'),
  event('candy', 'candyLevel'),
  ['the constellation', DREAM_LEVEL],
  event('chef', 'chefLevel'),
  event('halloween', 'miniEventLevel'),
  event('midAutumn', 'miniEventLevel'),
  ['cards', tuning.cardLevel],
];

const toBuy: readonly Opening[] = [
  ['boxes for videos', tuning.adGiftBoxLevel],
  ['the piggy bank', BANK_LEVEL],
  ['the growth fund', tables.growFunds[0]?.growLevel ?? 0],
  ['the cards of the store', tuning.sideOfferLevel + 1],
  events,
  ['the weekend gift', currentOrNextWeekendGift(tables, CALENDAR_START).showLevel],
  event('littleShop', 'littleShopLevel'),
  ...tables.gifts
    .filter(({ Triggertype }) => Triggertype.includes(GiftBoxTriggerType.Level))
    .map(({ giftname, TriggeNum }): Opening => [giftname, Number(TriggeNum[0])]),
];

function runsOn(day: number, name: ScheduleName): boolean {
  const now = CALENDAR_START + (day + 0.5) * 86_400;
  const run = Calendar.regular.shownRun(schedules[name].type, now);
  return !!run && run.startTime <= now && now < run.endTime;
}

test.each(Object.entries({ 'to play': toPlay, 'to buy': toBuy }))(
  'on no day of the calendar does a level open two new things %s',
  (_, openings) => {
    expect(openings.filter(([, level]) => !(level > 0))).toEqual([]);
    const heaps = new Set<string>();
    for (let day = 0; day < 28; day++) {
      const met = openings.filter(([, , schedule]) => !schedule || runsOn(day, schedule));
      for (const [, level] of met) {
        const names = met.filter(([, other]) => other === level).map(([name]) => name);
        if (names.length > 1) heaps.add(`level ${level}: ${names.join(', ')}`);
      }
    }
    expect([...heaps]).toEqual([]);
  },
);
