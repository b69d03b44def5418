import { itemIdOf } from './chain';
import { type CupChains, summerChains, winterChains } from './cup-chains';
import { cupRoomStars, roomPlans } from './economy';
import { diamond, gift, power } from './main-chains';
import type { Tables } from './rows';

export interface Room {
  readonly id: number;
  readonly group: string;
  readonly name: string;
  /** Price of everything in the room together, in stars. */
  readonly stars: number;
  /** Base of the ids of the room's objects, which are saved: see `objectId`. */
  readonly objects: number;
  /** Up to five lines of objects. Each line is built from left to right. */
  readonly lines: readonly (readonly string[])[];
}

export const rooms: readonly Room[] = [
  {
    id: 1060001,
    group: 'living',
    name: '客厅',
    stars: roomPlans[0].stars,
    objects: 1170100,
    lines: [
      ['窗户', '黄窗帘'],
      ['粉沙发', '软抱枕', '落地灯'],
      ['书架', '书和座钟', '小熊和花瓶'],
      ['圆地毯', '茶桌'],
      ['扶手椅', '小猫'],
    ],
  },
  {
    id: 1060002,
    group: 'kitchen',
    name: '厨房',
    stars: roomPlans[1].stars,
    objects: 1170200,
    lines: [
      ['灶台', '平底锅', '大汤锅'],
      ['橱柜', '瓶瓶罐罐'],
      ['餐桌', '餐具', '鲜花'],
      ['冰箱', '冰箱贴'],
      ['窗台', '香草盆栽'],
    ],
  },
  {
    id: 1060003,
    group: 'bedroom',
    name: '卧室',
    stars: roomPlans[2].stars,
    objects: 1170300,
    lines: [
      ['小床', '花被子', '小熊'],
      ['月光窗', '蓝窗帘'],
      ['衣柜', '新衣服'],
      ['床头柜', '闹钟', '小夜灯'],
      ['梳妆台', '香水和丝带'],
    ],
  },
  {
    id: 1060004,
    group: 'bathroom',
    name: '浴室',
    stars: roomPlans[3].stars,
    objects: 1170400,
    lines: [
      ['浴缸', '泡泡', '小黄鸭'],
      ['洗手台', '圆镜子', '香皂和牙刷'],
      ['花洒', '浴帘', '吊兰'],
      ['置物架', '软毛巾', '海绵和卷纸'],
      ['地垫', '拖鞋', '大盆栽'],
    ],
  },
  {
    id: 1060005,
    group: 'study',
    name: '书房',
    stars: roomPlans[4].stars,
    objects: 1170500,
    lines: [
      ['大书柜', '满架的书', '地球仪', '小木梯'],
      ['壁炉', '炉火', '老照片'],
      ['星空窗', '望远镜', '星球挂饰'],
      ['书桌', '电脑', '台灯'],
      ['钢琴', '乐谱', '小提琴'],
    ],
  },
  {
    id: 1060006,
    group: 'flower_shop',
    name: '花店',
    stars: roomPlans[5].stars,
    objects: 1170600,
    lines: [
      ['店门', '花环', '招牌'],
      ['柜台', '遮阳棚', '鲜花和铃铛'],
      ['花架', '郁金香', '向日葵', '洒水壶'],
      ['喷水池', '莲花', '小青蛙'],
      ['樱花树', '红灯笼', '小鸟屋', '自行车'],
    ],
  },
  {
    id: 1060007,
    group: 'tea_house',
    name: '茶馆',
    stars: roomPlans[6].stars,
    objects: 1170700,
    lines: [
      ['月亮窗', '翠竹', '宫灯', '鸟笼'],
      ['茶柜', '茶叶罐', '小盆景', '兰花'],
      ['茶炉', '大铜壶', '蒸笼'],
      ['草席', '茶桌', '茶具', '茶点'],
      ['屏风', '古琴', '山水画'],
    ],
  },
  {
    id: 1060008,
    group: 'ferry',
    name: '渡口',
    stars: roomPlans[7].stars,
    objects: 1170800,
    lines: [
      ['木栈桥', '路灯', '救生圈', '钓鱼竿'],
      ['石拱桥', '桥栏杆', '桥头灯笼', '白天鹅'],
      ['小木船', '乌篷', '船灯', '一船瓜果'],
      ['荷叶', '荷花', '锦鲤', '河灯'],
      ['垂柳', '芦苇', '风筝'],
    ],
  },
  {
    id: 1060009,
    group: 'courtyard',
    name: '桂花小院',
    stars: roomPlans[8].stars,
    objects: 1170900,
    lines: [
      ['月洞门', '石板路', '红灯笼', '烟花'],
      ['老桂树', '新叶', '满树桂花', '许愿牌'],
      ['花架', '紫藤', '秋千', '小猫', '兔子灯'],
      ['石灯笼', '菊花', '孔明灯'],
      ['大圆桌', '桂花茶', '月饼', '团圆宴'],
    ],
  },
];

export const cupRooms: readonly Room[] = [
  {
    id: 1530001,
    group: 'beach',
    name: '海滩小屋',
    stars: cupRoomStars,
    objects: 1540100,
    lines: [
      ['遮阳伞', '躺椅', '冲浪板', '椰子树'],
      ['小木屋', '彩灯', '风铃'],
      ['沙堡', '贝壳小路'],
    ],
  },
  {
    id: 1530002,
    group: 'snow',
    name: '雪夜木屋',
    stars: cupRoomStars,
    objects: 1540200,
    lines: [
      ['木屋', '柴火和花环', '屋檐彩灯'],
      ['大雪松', '彩球', '星星和礼物'],
      ['雪人', '帽子和围巾', '小雪橇'],
      ['溜冰场', '路灯', '小企鹅'],
    ],
  },
];

const roomIds = (from: number, to: number) => rooms.slice(from, to).map(({ id }) => String(id));

/**
 * Chapters of the map. `story` says whether the chapter begins with a story; the first doesn't need
 * one, because the game opens with it. The last chapter has no rooms yet and is shown as coming
 * soon.
 */
export const chapters = [
  { id: '1050001', name: '外婆的老屋', rooms: roomIds(0, 3), story: 0 },
  { id: '1050002', name: '老屋开花', rooms: roomIds(3, 6), story: 1 },
  { id: '1050003', name: '桂花飘香', rooms: roomIds(6, 9), story: 1 },
  { id: '1050004', name: '河对岸', rooms: [], story: 0 },
];

/**
 * Items that players get after each third of a room's objects. If a room has fewer than twelve
 * objects, the items come after every fourth object instead. They become better with each chapter,
 * because the rooms grow, too.
 */
const milestones = [
  [itemIdOf(power, 4), itemIdOf(gift, 3), itemIdOf(diamond, 3)],
  [itemIdOf(power, 5), itemIdOf(gift, 4), itemIdOf(diamond, 4)],
  [itemIdOf(power, 5), itemIdOf(gift, 5), itemIdOf(diamond, 5)],
];
const milestonesOf = ({ id }: Room): readonly string[] =>
  milestones[chapters.findIndex((chapter) => chapter.rooms.includes(String(id)))] ?? [];

/**
 * Items that players get for each third of a cup's room, for use on the cup's own board. The last
 * one isn't a star, because nothing is left to build by then.
 */
const cupMilestones = ({ treat, star, common }: CupChains) => [
  itemIdOf(treat, 4),
  itemIdOf(star, 3),
  itemIdOf(common, 5),
];

function roomRows(list: readonly Room[], giftsOf: (room: Room) => readonly string[]) {
  return list.map((room, index) => {
    const { id, group, lines } = room;
    const { length } = lines.flat();
    const reached = giftsOf(room)
      .map((item, third) => [Math.round((third + 1) * Math.max(4, length / 3)), item] as const)
      .filter(([count]) => count <= length);
    return {
      id: String(id),
      areaName: `room_${group}`,
      exunlockArea: String(list[index - 1]?.id ?? 0),
      unlockprogress: reached.map(([count]) => String(count)),
      unlockreward: reached.map(([, item]) => item),
      shareMsg: `share_${group}`,
    };
  });
}

/** `line` and `step` count from 0. */
export const objectId = ({ objects }: Room, line: number, step: number): string =>
  String(objects + line * 10 + step + 1);

/**
 * Returns the rows of a room's objects. Later steps and later lines cost more, and all objects
 * together cost exactly `room.stars`. Players can afford the first object after two orders.
 */
export function objectRows(room: Room) {
  const { id, stars, lines } = room;
  const steps = lines.flatMap((names, line) => names.map((_, step) => ({ line, step })));
  // In rooms that take days, prices differ only a little, so that players can build something every
  // day. Only the first object is much cheaper, so that players who enter a new room don't have to
  // wait for hours before they can begin.
  const isLong = stars > 1000;
  const base = isLong ? 12 : 0.22;
  const weightOf = ({ line, step }: (typeof steps)[number]) =>
    isLong && line + step === 0 ? base / 3 : base + 0.6 * step + 0.2 * line;
  const total = steps.reduce((sum, one) => sum + weightOf(one), 0);
  let paid = 0;
  let weight = 0;
  return steps.map((one) => {
    weight += weightOf(one);
    const price = Math.round((stars * weight) / total) - paid;
    paid += price;
    const own = objectId(room, one.line, one.step);
    return {
      id: own,
      buildName: `build_${own}`,
      belongArea: id,
      unlockMagicnum: price,
      unlockType: one.step === 0 ? '' : objectId(room, one.line, one.step - 1),
      xpreward: price,
      buildpi: `build_${one.line + 1}_${one.step + 1}`,
    };
  });
}

export const roomTables = {
  lockAreas: roomRows(rooms, milestonesOf),
  scenes: rooms.flatMap(objectRows),
  chapters: chapters.map((chapter) => ({
    id: chapter.id,
    chapterName: `chapter_${chapter.id}`,
    belongArea: chapter.rooms,
    story: chapter.story,
  })),
  // One room of each chapter begins with two puzzles: see `art/rooms/room-puzzles.ts`.
  puzzles: ['1060002', '1060004', '1060008'].flatMap((room, index) =>
    [1, 2].map((puzzleID) => ({
      id: String(1070000 + index * 10 + puzzleID),
      room,
      puzzleID,
      itemPrice: 10,
    })),
  ),
  // Each cup's room gets its rows separately, so that it never waits for the room of another cup.
  challengeLockAreas: [summerChains, winterChains].flatMap((chains, index) =>
    roomRows(cupRooms.slice(index, index + 1), () => cupMilestones(chains)),
  ),
  challengeScenes: cupRooms.flatMap(objectRows),
  challengeChapters: cupRooms.map(({ id, group }, index) => ({
    id: String(1550001 + index),
    chapterName: `room_${group}`,
    belongArea: [String(id)],
  })),
} satisfies Tables;
