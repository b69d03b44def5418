/* The scenes on the collectible cards. `content/art/cards/` draws each card from its row here. */

export type Light = 'dawn' | 'day' | 'sun' | 'dusk' | 'lamp' | 'night' | 'grey';
/**
 * This is the optional last entry of a scene, and a card without weather leaves it out, as "推开窗"
 * does. The type checks light and weather one by one, not against each other or the place, so
 * "浴室歌王" can have rain in a bathroom by day. A misspelt weather or light fails to compile, because
 * the lists below are typed as `CardScene`. Places and casts are plain strings, which the compiler
 * can't check.
 */
export type Weather = 'rain' | 'snow' | 'petals' | 'leaves' | 'sparks' | 'bubbles' | 'confetti';

/**
 * The scene of one card:
 * - `place`: a landscape, or "room/part" for a view of that part of a finished room.
 * - `cast`: NPCs and icons, the most important first. Those with "^" are in the air.
 */
export type CardScene = readonly [
  name: string,
  place: string,
  light: Light,
  cast: string,
  weather?: Weather,
];

/**
 * Add new cards at the end of a group, because saved records refer to cards by their position in
 * it.
 */
export interface AlbumGroup {
  /**
   * Group ids share one number space across the main album, the chef's menu and the seasons.
   * `cardId` puts this number at the start of each card's id, so two groups with the same id would
   * also give their cards equal ids. A new number changes the ids of all cards in the group, so a
   * group keeps its number once it is in use. The numbers may have gaps: the first season has
   * 1340001 to 1340006, and the second goes on at 1340011.
   */
  readonly id: number;
  /**
   * The group's title as text, such as "客厅时光". The rows in `cards.ts` don't contain it: their
   * `name` is built from the id, such as "cards_1330001". Rewording a title therefore leaves those
   * tables as they are, while a new id changes them.
   */
  readonly name: string;
  /**
   * The position in this list decides a card's id, its level through `cardLevels` and the second
   * half of its `showId`. In group 1330001, "老座钟" is at index 2, so it has the id "133000112",
   * level 1 and the number "1-3". Swapping two scenes therefore swaps what their ids stand for.
   * Each group has nine cards, as many as `cardLevels` has entries. A tenth card would get level 1
   * from the fallback in `cards.ts` unless `cardLevels` grows too. The length of the list becomes
   * the group's `cardCount`.
   */
  readonly cards: readonly CardScene[];
}

/**
 * The index counts from 0. Adding 10 gives the suffix two digits for the indexes 0 to 89, so all
 * card ids have the same length while the group ids have seven digits. The first card of group
 * 1330001 is "133000110" and the ninth is "133000118". The parts are joined as text, not added up,
 * so the group's id can be read back from the first seven characters. The function doesn't check
 * that the group has a card at this index.
 */
export const cardId = ({ id }: AlbumGroup, index: number): string => `${id}${index + 10}`;

/** Levels of a group's cards in their order, from plain to golden. */
export const cardLevels = [1, 1, 1, 2, 2, 3, 3, 4, 5] as const;

/**
 * Takes the fields by position, so that the tables below stay compact. The type of the `cards`
 * parameter also matters: it makes the compiler read each inner list as a `CardScene` tuple.
 * Without it, a scene would be inferred as a plain `string[]`, and a wrong light or a missing name
 * would go unnoticed. `chefGroup` gets the same check from its own type annotation. Nothing here
 * compares ids or counts cards, so unique ids and nine cards a group are up to the author of the
 * table.
 */
const albumGroup = (id: number, name: string, cards: readonly CardScene[]): AlbumGroup => ({
  id,
  name,
  cards,
});

/** Groups of the main album: one for each room, in the order of the rooms. */
export const mainGroups: readonly AlbumGroup[] = [
  albumGroup(1330001, '客厅时光', [
    ['推开窗', 'living/window', 'dawn', '^bird ^butterfly'],
    ['粉沙发', 'living/sofa', 'sun', ''],
    ['老座钟', 'living/shelf', 'dusk', 'mantelpiece-clock old-key'],
    ['毛线团', 'living/rug', 'day', 'cat yarn'],
    ['草莓下午茶', 'living/window', 'sun', 'shortcake teapot strawberry'],
    ['猫的宝座', 'living/armchair', 'lamp', '^zzz'],
    ['外婆的电台', 'living/window', 'night', 'radio hot-beverage ^musical-notes'],
    ['柿子来做客', 'living/shelf', 'sun', 'npc2 wrapped-gift', 'petals'],
    ['欢迎回家', 'living/window', 'lamp', 'npc1 npc9 npc3 ^balloon', 'confetti'],
  ]),
  albumGroup(1330002, '厨房飘香', [
    ['窗台薄荷', 'kitchen/window', 'dawn', '^lady-beetle'],
    ['煎个蛋', 'kitchen/stove', 'day', 'cooking egg salt'],
    ['偷吃蜂蜜', 'kitchen/cupboard', 'sun', 'honey-pot ^honeybee ^honeybee'],
    ['早餐桌', 'kitchen/table', 'dawn', ''],
    ['深夜冰箱', 'kitchen/fridge', 'night', 'mouse cheese-wedge'],
    ['面包出炉', 'kitchen/window', 'sun', 'bread croissant pretzel'],
    ['雨天的汤', 'kitchen/window', 'grey', 'pot-of-food carrot mushroom', 'rain'],
    ['栗叔掌勺', 'kitchen/stove', 'lamp', 'npc4 steaming-bowl'],
    ['生日快乐', 'kitchen/cupboard', 'night', 'npc9 npc1 birthday-cake', 'confetti'],
  ]),
  albumGroup(1330003, '卧室好梦', [
    ['再睡五分钟', 'bedroom/bed', 'dawn', 'alarm-clock ^zzz'],
    ['小衣橱', 'bedroom/wardrobe', 'day', ''],
    ['梳妆台', 'bedroom/vanity', 'sun', 'lipstick ribbon ring'],
    ['床头灯', 'bedroom/nightstand', 'lamp', '', 'sparks'],
    ['小熊陪你', 'bedroom/window', 'dusk', 'teddy-bear socks'],
    ['睡前故事', 'bedroom/bed', 'lamp', 'npc8 open-book'],
    ['数绵羊', 'bedroom/bed', 'night', '^ewe ^ewe ^cloud'],
    ['白果的新帽', 'bedroom/wardrobe', 'sun', 'npc3 womans-hat', 'petals'],
    ['独角兽之梦', 'clouds', 'night', 'unicorn ^rainbow ^glowing-star', 'sparks'],
  ]),
  albumGroup(1330004, '泡泡浴室', [
    ['早安刷牙', 'bath/washstand', 'dawn', 'toothbrush soap'],
    ['软毛巾', 'bath/rack', 'sun', ''],
    ['香皂泡泡', 'bath/mirror', 'day', 'soap sponge lotion-bottle', 'bubbles'],
    ['满缸泡沫', 'bath/tub', 'day', '', 'bubbles'],
    ['小鸭出航', 'river', 'dawn', 'duck baby-chick baby-chick', 'bubbles'],
    ['玫瑰香薰', 'bath/tub', 'night', 'candle rose', 'petals'],
    ['浴室歌王', 'bath/shower', 'day', 'npc6 microphone ^musical-notes', 'rain'],
    ['墨豆洗衣', 'bath/rack', 'sun', 'npc7 basket ^t-shirt', 'bubbles'],
    ['浴缸里的海', 'bath/tub', 'dusk', '^spouting-whale ^tropical-fish ^jellyfish', 'bubbles'],
  ]),
  albumGroup(1330005, '书房夜读', [
    ['一墙的书', 'study/bookcase', 'sun', ''],
    ['写封信', 'study/desk', 'day', 'love-letter fountain-pen'],
    ['环游世界', 'study/bookcase', 'dawn', 'world-map compass ^small-airplane'],
    ['壁炉边', 'study/hearth', 'lamp', '', 'sparks'],
    ['小夜曲', 'study/piano', 'dusk', '^musical-notes ^musical-note'],
    ['夜读的客人', 'study/window', 'night', 'owl books candle'],
    ['蜜柑画画', 'study/hearth', 'sun', 'npc5 artist-palette'],
    ['慢慢观星', 'hills', 'night', 'npc8 telescope ^comet'],
    ['书里的宇宙', 'study/planets', 'night', 'open-book ^ringed-planet ^rocket', 'sparks'],
  ]),
  albumGroup(1330006, '花店四季', [
    ['开门啦', 'shop/door', 'dawn', ''],
    ['郁金香', 'meadow', 'day', 'tulip tulip tulip ^butterfly'],
    ['小鸟的家', 'shop/birdhouse', 'sun', '^bird', 'petals'],
    ['满架花开', 'shop/stand', 'sun', '^honeybee'],
    ['送花路上', 'lane', 'day', 'bicycle bouquet', 'petals'],
    ['喷泉小憩', 'shop/fountain', 'dusk', '', 'bubbles'],
    ['向着太阳', 'field', 'dusk', 'sunflower sunflower sunflower'],
    ['送你一束花', 'shop/counter', 'sun', 'npc3 bouquet', 'petals'],
    ['孔雀来访', 'shop/tree', 'dawn', 'peacock hibiscus rose ^butterfly', 'petals'],
  ]),
  albumGroup(1330007, '茶馆闲话', [
    ['竹影', 'tea/window', 'dawn', '', 'leaves'],
    ['一盏清茶', 'tea/cabinet', 'sun', 'teacup-without-handle teapot herb'],
    ['水开了', 'tea/stove', 'lamp', ''],
    ['三色团子', 'meadow', 'dawn', 'dango rice-cracker dumpling'],
    ['学舌鹦鹉', 'tea/window', 'sun', 'parrot ^speech-balloon'],
    ['屏风琴声', 'tea/screen', 'dusk', '^musical-notes', 'petals'],
    ['茶山云雾', 'hills', 'dawn', 'basket herb seedling ^cloud'],
    ['栗叔说书', 'tea/scroll', 'lamp', 'npc4 folding-hand-fan'],
    ['满座茶香', 'tea/window', 'lamp', 'npc8 npc1 npc4 teapot', 'sparks'],
  ]),
  albumGroup(1330008, '渡口晚风', [
    ['柳岸', 'ferry/willow', 'dawn', '', 'leaves'],
    ['荷叶田田', 'ferry/pads', 'sun', '^butterfly'],
    ['愿者上钩', 'ferry/jetty', 'day', 'fishing-pole fish bucket'],
    ['石拱桥', 'ferry/bridge', 'grey', '', 'rain'],
    ['瓜果船', 'ferry/boat', 'sun', ''],
    ['天鹅归来', 'river', 'dusk', 'swan lotus'],
    ['水獭邻居', 'river', 'day', 'otter fish', 'bubbles'],
    ['荷荷摆渡', 'ferry/boat', 'dusk', 'npc6 lotus'],
    [
      '一河灯火',
      'river',
      'lamp',
      'canoe lotus ^red-paper-lantern ^red-paper-lantern ^red-paper-lantern',
      'sparks',
    ],
  ]),
  albumGroup(1330009, '桂花小院', [
    ['月亮门', 'yard/gate', 'dawn', ''],
    ['桂花雨', 'yard/crown', 'sun', '', 'leaves'],
    ['紫藤秋千', 'yard/pergola', 'day', '', 'petals'],
    ['桂花酿', 'yard/tree', 'dusk', 'amphora honey-pot blossom'],
    ['看门小狗', 'lane', 'sun', 'dog bone'],
    ['兔子灯', 'yard/gate', 'night', 'rabbit ^red-paper-lantern', 'sparks'],
    ['许个愿', 'yard/crown', 'night', 'npc5 ^glowing-star'],
    ['院里的茶席', 'yard/table', 'lamp', '', 'leaves'],
    ['巷子团圆', 'lane', 'night', 'npc2 npc1 npc4 moon-cake ^red-paper-lantern', 'confetti'],
  ]),
];

/**
 * This group is also part of the main album, but its cards come only from the card boxes of the
 * chef's kitchen.
 */
export const chefGroup: AlbumGroup = {
  id: 1330101,
  name: '厨神菜单',
  cards: [
    ['早市的菜', 'field', 'dawn', 'leafy-green tomato carrot'],
    ['一杯果汁', 'kitchen/window', 'sun', 'tropical-drink watermelon lemon'],
    ['果园点心', 'meadow', 'day', 'pie red-apple ^butterfly'],
    ['热汤上桌', 'kitchen/stove', 'day', 'shallow-pan-of-food shrimp onion'],
    ['今日招牌', 'kitchen/cupboard', 'lamp', 'pizza cheese-wedge tomato'],
    ['河边便当', 'river', 'dusk', 'bento-box rice-ball sushi', 'petals'],
    ['客人来了', 'kitchen/table', 'lamp', 'npc2 npc5 bellhop-bell'],
    ['深夜小面', 'lane', 'night', 'npc6 spaghetti ^red-paper-lantern', 'sparks'],
    ['小巷厨神', 'kitchen/stove', 'lamp', 'npc9 npc4 trophy', 'confetti'],
  ],
};

/**
 * A season ties a card box to the groups whose cards come out of it. `cards.ts` reads each season
 * three times: for the card rows, which get the `boxId`, for the group rows, which get the
 * season's `id` as `matchId`, and for the box row, which gets both ids. A new season in the list
 * below thus reaches all three tables without further code. It needs an id, a box id and group ids
 * that no other entry uses.
 */
export interface Season {
  /** Ids have leading zeros, such as "s0001", because they are compared as text. */
  readonly id: string;
  /**
   * The season's title, such as "花开半夏". It plays no part in linking the tables: `cards.ts` takes
   * only the id, the box id and the groups from a season, so this text can change without touching
   * any row there.
   */
  readonly name: string;
  /**
   * The boxes of the seasons are in one table with the two boxes of the main album, so this id
   * must differ from `mainBox` and `chefBox` in `cards.ts` as well as from the other seasons'
   * boxes. The season's cards and the box row both read it from here, which keeps them in step. It
   * is text rather than a number, because the rows use it unchanged as their id.
   */
  readonly boxId: string;
  /**
   * The order matters, because `cards.ts` gives prizes by position: the third group, such as
   * 1340003, gets the third entry of `seasonPrizes`, which is step 7. Its cards are numbered from
   * "3-1" and have background colour 3. Counting starts again in each season, so "3-1" exists once
   * in every season and can't serve as a key. Both seasons have six groups, one for each prize and
   * each of the six colours. A seventh would get the default prize and colour 1 again.
   */
  readonly groups: readonly AlbumGroup[];
}

/** The card seasons, which take turns. */
export const seasons: readonly Season[] = [
  {
    id: 's0001',
    name: '花开半夏',
    boxId: '1350002',
    groups: [
      albumGroup(1340001, '春日踏青', [
        ['发芽', 'hills', 'dawn', 'seedling lady-beetle'],
        ['破壳', 'meadow', 'sun', 'hatching-chick egg blossom'],
        ['四叶草', 'field', 'day', 'four-leaf-clover shamrock herb'],
        ['放风筝', 'hills', 'day', '^kite ^bird'],
        ['野餐篮', 'meadow', 'day', 'basket sandwich strawberry', 'petals'],
        ['小羊吃草', 'hills', 'sun', 'ewe tulip ^butterfly'],
        ['樱花巷', 'lane', 'dawn', 'cat ^cherry-blossom ^cherry-blossom', 'petals'],
        ['白果采花', 'meadow', 'sun', 'npc3 tulip ^honeybee', 'petals'],
        ['春游合影', 'hills', 'dawn', 'npc2 npc1 npc3 camera ^kite', 'petals'],
      ]),
      albumGroup(1340002, '雨巷', [
        ['一把伞', 'lane', 'grey', 'umbrella', 'rain'],
        ['蜗牛散步', 'meadow', 'grey', 'snail herb', 'rain'],
        ['踩水坑', 'lane', 'day', 'womans-boot duck', 'rain'],
        ['蘑菇屋檐', 'woods', 'grey', 'mushroom lady-beetle mushroom', 'rain'],
        ['隔窗听雨', 'living/window', 'grey', 'hot-beverage open-book', 'rain'],
        ['雨中花店', 'shop/counter', 'grey', '', 'rain'],
        ['烟雨小舟', 'river', 'grey', 'canoe', 'rain'],
        ['荷荷的雨天', 'ferry/pads', 'grey', 'npc6 ^umbrella', 'rain'],
        ['雨过天晴', 'lane', 'sun', 'npc1 npc6 ^rainbow', 'sparks'],
      ]),
      albumGroup(1340003, '果园飘香', [
        ['草莓熟了', 'field', 'day', 'strawberry strawberry blossom'],
        ['樱桃', 'woods', 'sun', 'cherries ^bird'],
        ['水蜜桃', 'hills', 'dawn', 'peach peach', 'petals'],
        ['葡萄架下', 'yard/pergola', 'sun', 'grapes blueberries'],
        ['柠檬汽水', 'kitchen/window', 'sun', 'tropical-drink lemon', 'bubbles'],
        ['刺猬搬家', 'woods', 'dusk', 'hedgehog red-apple pear'],
        ['熬果酱', 'kitchen/stove', 'lamp', 'npc9 jar'],
        ['墨豆守瓜田', 'field', 'night', 'npc7 watermelon', 'sparks'],
        ['水果盛宴', 'meadow', 'sun', 'npc5 npc4 pineapple ^butterfly', 'confetti'],
      ]),
      albumGroup(1340004, '海边假期', [
        ['捡贝壳', 'sea', 'dawn', 'spiral-shell coral'],
        ['横着走', 'sea', 'sun', 'crab bucket'],
        ['沙堡', 'beach/castle', 'day', ''],
        ['遮阳伞下', 'beach/parasol', 'sun', ''],
        ['椰子冰', 'beach/hut', 'day', 'coconut shaved-ice'],
        ['海龟回家', 'sea', 'night', 'turtle spiral-shell', 'sparks'],
        ['落日帆影', 'sea', 'dusk', 'sailboat ^dove'],
        ['柿子度假', 'beach/hut', 'dusk', 'npc2 tropical-drink'],
        ['海豚之歌', 'sea', 'dawn', 'dolphin spiral-shell coral ^rainbow', 'bubbles'],
      ]),
      albumGroup(1340005, '夏夜', [
        ['冰西瓜', 'yard/pergola', 'dusk', 'watermelon folding-hand-fan'],
        ['风铃', 'hills', 'lamp', '^wind-chime ^wind-chime', 'leaves'],
        ['虫鸣', 'meadow', 'night', 'cricket herb'],
        ['露营', 'woods', 'night', 'tent fire', 'sparks'],
        ['巷口的猫', 'lane', 'dusk', 'black-cat'],
        ['夜荷', 'river', 'night', 'lotus lotus', 'sparks'],
        ['露天电影', 'yard/gate', 'night', 'film-projector popcorn'],
        ['蜜柑弹琴', 'sea', 'night', 'npc5 guitar ^musical-notes'],
        ['流星雨', 'hills', 'night', 'npc1 npc8 ^comet ^comet', 'sparks'],
      ]),
      albumGroup(1340006, '巷口集市', [
        ['气球摊', 'lane', 'day', '^balloon ^balloon ^balloon'],
        ['棒棒糖', 'shop/counter', 'sun', 'lollipop candy candy'],
        ['甜筒', 'meadow', 'sun', 'soft-ice-cream doughnut'],
        ['捞金鱼', 'ferry/pads', 'day', 'tropical-fish bucket', 'bubbles'],
        ['夜市小吃', 'lane', 'lamp', 'oden dumpling ^red-paper-lantern'],
        ['旋转木马', 'clouds', 'dawn', 'carousel-horse', 'confetti'],
        ['马戏来了', 'field', 'dusk', 'circus-tent ^balloon', 'confetti'],
        ['墨豆变戏法', 'tea/screen', 'lamp', 'npc7 top-hat ^dove', 'sparks'],
        ['摩天轮之夜', 'river', 'night', 'ferris-wheel ^party-popper', 'confetti'],
      ]),
    ],
  },
  {
    id: 's0002',
    name: '月满霜天',
    boxId: '1350003',
    groups: [
      albumGroup(1340011, '金秋丰收', [
        ['稻穗', 'hills', 'day', 'sheaf-of-rice sheaf-of-rice sheaf-of-rice'],
        ['玉米', 'field', 'day', 'ear-of-corn tomato eggplant'],
        ['橘子红了', 'hills', 'dusk', 'tangerine basket', 'leaves'],
        ['报晓', 'lane', 'dawn', 'rooster baby-chick'],
        ['满载而归', 'field', 'dusk', 'tractor', 'leaves'],
        ['苹果派', 'kitchen/window', 'dusk', 'pie red-apple green-apple'],
        ['蟹正肥', 'ferry/boat', 'dusk', 'crab teapot'],
        ['豆包囤粮', 'field', 'sun', 'npc9 peanuts', 'leaves'],
        ['丰收宴', 'yard/tree', 'dusk', 'npc9 npc4 npc2 pot-of-food', 'leaves'],
      ]),
      albumGroup(1340012, '月圆时节', [
        ['新月', 'hills', 'dusk', '^crescent-moon ^star'],
        ['月饼', 'tea/window', 'lamp', 'moon-cake teacup-without-handle'],
        ['红灯笼', 'lane', 'night', '^red-paper-lantern ^red-paper-lantern'],
        ['桂影', 'yard/crown', 'lamp', '', 'leaves'],
        ['寄相思', 'study/window', 'night', 'love-letter candle ^dove'],
        ['月下泊船', 'ferry/boat', 'night', '', 'sparks'],
        ['猜灯谜', 'yard/gate', 'lamp', 'npc2 scroll ^red-paper-lantern'],
        ['玉兔', 'clouds', 'night', 'rabbit moon-cake', 'sparks'],
        ['千里共婵娟', 'river', 'night', 'npc3 npc1 ^red-paper-lantern', 'sparks'],
      ]),
      albumGroup(1340013, '林间拾秋', [
        ['红叶', 'woods', 'dusk', '^maple-leaf ^fallen-leaf', 'leaves'],
        ['栗子', 'woods', 'sun', 'chestnut chestnut', 'leaves'],
        ['采蘑菇', 'woods', 'dawn', 'basket mushroom mushroom'],
        ['松鼠的午餐', 'yard/tree', 'sun', 'chipmunk chestnut', 'leaves'],
        ['大雁歇脚', 'river', 'dusk', 'goose goose goose'],
        ['河狸筑坝', 'river', 'sun', 'beaver wood', 'leaves'],
        ['守夜人', 'woods', 'night', 'owl', 'leaves'],
        ['柿子登高', 'hills', 'dusk', 'npc2 backpack', 'leaves'],
        ['林深见鹿', 'woods', 'dawn', 'deer mushroom ^butterfly', 'sparks'],
      ]),
      albumGroup(1340014, '初雪', [
        ['第一片雪', 'lane', 'grey', '^snowflake', 'snow'],
        ['手套围巾', 'living/window', 'day', 'gloves scarf'],
        ['堆雪人', 'snow/snowman', 'day', '', 'snow'],
        ['雪橇', 'snow', 'sun', 'sled evergreen-tree'],
        ['冰上企鹅', 'snow', 'dawn', 'penguin ice-skate penguin'],
        ['小木屋', 'snow/cabin', 'lamp', '', 'snow'],
        ['海豹打盹', 'snow', 'dusk', 'seal ^zzz'],
        ['糯糯看雪', 'snow/fir', 'day', 'npc1 snowman-without-snow', 'snow'],
        ['雪夜星光', 'snow', 'night', 'snowman wrapped-gift ^glowing-star', 'snow'],
      ]),
      albumGroup(1340015, '围炉', [
        ['烤红薯', 'study/hearth', 'lamp', 'roasted-sweet-potato chestnut'],
        ['热可可', 'snow/cabin', 'dusk', 'hot-beverage cookie', 'snow'],
        ['织毛衣', 'living/armchair', 'lamp', 'yarn scarf'],
        ['煮火锅', 'kitchen/stove', 'lamp', 'fondue leafy-green cut-of-meat'],
        ['下一盘棋', 'tea/stove', 'dusk', 'chess-pawn game-die teapot'],
        ['暖炉猫', 'study/hearth', 'night', 'cat ^zzz', 'sparks'],
        ['冬至饺子', 'kitchen/table', 'lamp', 'npc4 dumpling'],
        ['慢慢冬眠', 'bedroom/bed', 'night', 'npc8 teddy-bear ^zzz'],
        ['炉边音乐会', 'study/hearth', 'lamp', 'npc6 npc5 npc7 violin ^musical-notes', 'sparks'],
      ]),
      albumGroup(1340016, '过大年', [
        ['大扫除', 'living/window', 'sun', 'broom bucket', 'bubbles'],
        ['办年货', 'lane', 'day', 'shopping-bags tangerine candy', 'snow'],
        ['大吉大利', 'tea/cabinet', 'lamp', 'tangerine red-envelope peanuts'],
        ['爆竹声声', 'yard/gate', 'dusk', 'firecracker', 'confetti'],
        ['年年有余', 'kitchen/cupboard', 'lamp', 'fish dumpling cooked-rice'],
        ['锣鼓喧天', 'lane', 'sun', 'drum ^red-paper-lantern', 'confetti'],
        ['压岁钱', 'living/sofa', 'lamp', 'npc9 red-envelope ^coin'],
        ['拜年啦', 'yard/gate', 'dawn', 'npc7 npc3 red-envelope', 'snow'],
        ['金龙贺岁', 'lane', 'night', 'dragon ^red-paper-lantern ^red-paper-lantern', 'confetti'],
      ]),
    ],
  },
];

/**
 * All groups in one flat list: nine of the main album, the chef's group, then six of each season,
 * which makes 22 groups with 198 cards. Groups added to any of these lists turn up here by
 * themselves. An entry doesn't tell which season or box it belongs to, so code that needs this has
 * to go through `seasons`. The list is built once, when the module loads, and must stay below the
 * constants that it spreads, because a `const` can't be read before its declaration has run.
 */
export const allGroups = [...mainGroups, chefGroup, ...seasons.flatMap(({ groups }) => groups)];
