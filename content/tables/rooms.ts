import { roomPlans } from './balance';
import { thing } from './chain';
import { diamond, gift, power } from './main-chains';
import type { Tables } from './rows';

export interface Room {
  readonly id: number;
  readonly group: string;
  readonly name: string;
  /** Stars for all that can be built in it. */
  readonly stars: number;
  /** Objects are saved by id: this one, plus ten for each line, plus one for each step. */
  readonly objects: number;
  /** Up to five lines; what stands in one is built from left to right. */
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
      ['夜窗', '蓝窗帘'],
      ['衣柜', '新衣服'],
      ['床头柜', '闹钟', '小夜灯'],
      ['梳妆台', '香水和丝带'],
    ],
  },
];

export const cupRooms: readonly Room[] = [
  {
    id: 1530001,
    group: 'beach',
    name: '海滩小屋',
    stars: 240,
    objects: 1540100,
    lines: [
      ['遮阳伞', '躺椅', '冲浪板'],
      ['小木屋', '彩灯', '风铃'],
      ['沙堡', '贝壳小路', '椰子树'],
    ],
  },
];

/** "Room n is done" for the chapters of the map; the last one has no rooms yet: coming soon. */
export const chapters = [
  { id: '1050001', name: '桂花巷口', rooms: rooms.map(({ id }) => String(id)) },
  { id: '1050002', name: '河边小街', rooms: [] },
];

/** What is paid when so many objects stand. */
const milestones = [
  [4, thing(power, 4)],
  [8, thing(gift, 3)],
  [12, thing(diamond, 3)],
] as const;

function roomRows(list: readonly Room[]) {
  return list.map(({ id, group, lines }, index) => {
    const reached = milestones.filter(([count]) => count <= lines.flat().length);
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

/** Lines and steps count from 0. */
export const objectId = ({ objects }: Room, line: number, step: number): string =>
  String(objects + line * 10 + step + 1);

/**
 * Later steps and later lines cost more, and all together exactly what the room may cost. The first
 * thing stands after two orders.
 */
export function objectRows(room: Room) {
  const { id, stars, lines } = room;
  const steps = lines.flatMap((names, line) => names.map((_, step) => ({ line, step })));
  const weightOf = ({ line, step }: (typeof steps)[number]) => 0.22 + 0.6 * step + 0.2 * line;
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
  lockAreas: roomRows(rooms),
  scenes: rooms.flatMap(objectRows),
  chapters: chapters.map((chapter) => ({
    id: chapter.id,
    chapterName: `chapter_${chapter.id}`,
    belongArea: chapter.rooms,
  })),
  // The kitchen begins with two questions; its pictures are in `art/rooms/kitchen-puzzles.ts`.
  puzzles: [1, 2].map((puzzleID) => ({
    id: String(1070000 + puzzleID),
    room: '1060002',
    puzzleID,
    itemPrice: 10,
  })),
  challengeLockAreas: roomRows(cupRooms),
  challengeScenes: cupRooms.flatMap(objectRows),
  challengeChapters: [
    { id: '1550001', chapterName: 'room_beach', belongArea: cupRooms.map(({ id }) => String(id)) },
  ],
} satisfies Tables;
