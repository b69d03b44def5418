import { pbMsg } from '../src/protocol/messages';

const Type = pbMsg.EnActivityType;

export interface Schedule {
  readonly type: pbMsg.EnActivityType;
  /**
   * Day on which the live event opens for the first time, counted from `CALENDAR_START`. Day 0 is a
   * Monday.
   */
  readonly opens: number;
  /** Days that the live event can be played. */
  readonly days: number;
  /** Days from one opening to the next; 28 if omitted. */
  readonly every?: number;
  /**
   * Days that the live event is visible before it opens (`before`) and after it closes (`after`); 1
   * if omitted.
   */
  readonly before?: number;
  readonly after?: number;
  /**
   * Parameter of each run (one period in which the live event is open), such as the id of a cup.
   * Several parameters take turns, one for each run. To use a new parameter in the next run, insert
   * it right after that of the current run.
   */
  readonly param?: string | readonly string[];
  readonly name: string;
  readonly description: string;
}

/**
 * Day 0 of the calendar, in seconds since 1970. Live events open and close at five in the morning,
 * when few people play.
 */
export const CALENDAR_START = Date.parse('2024-01-01T05:00:00+08:00') / 1000;

const schedule = (
  type: pbMsg.EnActivityType,
  opens: number,
  days: number,
  name: string,
  description: string,
  more: Partial<Schedule> = {},
): Schedule => ({ type, opens, days, name, description, ...more });

/**
 * Passes with rankings. One opens every four days and lasts five, so that there is always a pass
 * worth starting.
 */
export const rankedPasses = {
  rose: schedule(Type.ACTIVITY_TYPE_MAIN_PASS_CARD, 0, 5, '玫瑰之约', '完成订单，收集玫瑰'),
  butterfly: schedule(Type.ACTIVITY_TYPE_BUTTERFLY, 4, 5, '蝴蝶花园', '合成物品，捕捉蝴蝶'),
  pet: schedule(Type.ACTIVITY_TYPE_PET, 8, 5, '猫咪做客', '照顾小猫，赢取奖励'),
  chef: schedule(Type.ACTIVITY_TYPE_CHEF, 12, 5, '小巷厨神', '走进厨房，做出拿手菜'),
  balloon: schedule(Type.ACTIVITY_TYPE_BALLOON, 16, 5, '气球之旅', '收集气球，越飞越高'),
  midAutumn: schedule(Type.ACTIVITY_TYPE_MIDATUM, 20, 5, '团圆佳节', '合成美味，共赏明月'),
  workshop: schedule(Type.ACTIVITY_TYPE_WORKSHOP, 24, 5, '精灵工坊', '帮精灵赶制订单'),
};

/**
 * One race starts each week and overlaps with the next by a day. Halloween never coincides with the
 * chef or the cup, because they share a button.
 */
export const races = {
  halloween: schedule(Type.ACTIVITY_TYPE_HALLOWEEN, 0, 8, '南瓜派对', '敲开彩罐，抢夺糖果'),
  spaceTravel: schedule(Type.ACTIVITY_TYPE_SPACE_TRAVEL, 7, 8, '太空旅行', '和邻居比比谁飞得快'),
  firefly: schedule(Type.ACTIVITY_TYPE_FIREFLY, 14, 8, '萤火森林', '收集萤火虫，点亮森林'),
  candy: schedule(Type.ACTIVITY_TYPE_CANDY, 21, 8, '糖果奇遇', '一路闯关，占领糖果屋'),
};

/**
 * At most two of these events are open at the same time, apart from the sign-in days. The sign-in
 * days return every second week, so that every newcomer gets them soon.
 */
export const sideEvents = {
  jigsaw: schedule(Type.ACTIVITY_TYPE_JIGSAW, 2, 14, '拼图时光', '集齐碎片，拼出风景'),
  scratch: schedule(Type.ACTIVITY_TYPE_SCRATCH, 16, 14, '刮刮乐派对', '刮开卡片，发现惊喜'),
  signIn: schedule(Type.ACTIVITY_TYPE_SIGN_IN, 0, 10, '七日签到', '每天都有小礼物', {
    every: 14,
    before: 0,
  }),
  littleShop: schedule(Type.ACTIVITY_TYPE_LITTLESHOP, 10, 8, '小卖部', '限时好物，先到先得', {
    before: 0,
    after: 0,
  }),
  cup: schedule(Type.ACTIVITY_TYPE_CHALLENGE_CUP, 18, 10, '杯赛', '布置新场景，赢得奖杯', {
    param: '1450001',
  }),
};

const seasons = {
  cards: schedule(Type.ACTIVITY_TYPE_MATCH_CARD, 0, 27, '集卡赛季', '集齐卡册，赢取大奖', {
    before: 0,
    param: ['s0001', 's0002'],
  }),
  // One run lasts a whole year. Within it, the league settles its results every week.
  league: schedule(Type.ACTIVITY_TYPE_NEW_RANK, 0, 364, '星星联赛', '每周比一比，晋级赢奖励', {
    every: 364,
    before: 0,
    after: 0,
  }),
};

/**
 * When each live event runs. The server's setting `EVENTS` uses these names. A change here doesn't
 * affect a run that has already begun: that run continues to its end, and only the next one follows
 * the new schedule.
 */
export const schedules = { ...rankedPasses, ...races, ...sideEvents, ...seasons };

export type ScheduleName = keyof typeof schedules;
