import { BOX_CHAIN, BOX_ITEM } from '../../src/events/jigsaw/jigsaw-define';
import { FIRST_SNACK, SNACK_CHAIN } from '../../src/events/pet/pet-define';
import { TICKET, TICKET_CHAIN } from '../../src/events/scratch/scratch-define';
import { type Chain, defineChain, textByLevel } from './chain';

// Renaming an export can change the order of the chains in the collection, because the rows of the
// table `mergelines` are in the alphabetical order of these names.

// ---- producers ----

export const tree = defineChain(
  [20001, 10001],
  [
    'tree',
    '果树',
    textByLevel(
      '合成到盆栽，就会开花结果。',
      [4, '点一点，摘下鲜花和水果。'],
      [7, '点一点，有鲜花、水果和小鸟。'],
    ),
  ],
  '种子 beans · 嫩芽 seedling · 小苗 herb · 盆栽 potted-plant · 小树 evergreen-tree · 大树 deciduous-tree · 百年大树 deciduous-tree@gold',
);
export const kitchen = defineChain(
  [20002, 10031],
  [
    'kitchen',
    '厨具',
    textByLevel(
      '合成到搅拌碗，就能下厨。',
      [4, '点一点，端出甜点和热饭。'],
      [6, '点一点，端出甜点、热饭和茶饮。'],
    ),
  ],
  '汤匙 spoon · 筷子 chopsticks · 菜刀 kitchen-knife · 搅拌碗 bowl-with-spoon · 平底锅 cooking · 双耳锅 shallow-pan-of-food · 大汤锅 pot-of-food',
);
export const tools = defineChain(
  [20003, 10011],
  [
    'tools',
    '工具',
    textByLevel(
      '合成到修理组，就能开工。',
      [5, '点一点，做出木工和电器。'],
      [6, '点一点，做出木工、电器和乐器。'],
    ),
  ],
  '螺丝 nut-and-bolt · 螺丝刀 screwdriver · 扳手 wrench · 羊角锤 hammer · 修理组 hammer-and-wrench · 工具箱 toolbox · 机械臂 mechanical-arm',
);
export const needlework = defineChain(
  [20004, 10021],
  ['needlework', '针线', textByLevel('合成到毛线团，就能缝制。', [4, '点一点，缝出衣服和包包。'])],
  '别针 safety-pin · 针 sewing-needle · 线轴 thread · 毛线团 yarn · 裁缝剪 scissors · 针线篮 basket:yarn',
);
export const boat = defineChain(
  [20007, 10041],
  ['boat', '渔船', textByLevel('合成到独木舟，就能出海。', [4, '点一点，捞起鱼虾和宝贝。'])],
  '鱼钩 hook · 鱼竿 fishing-pole · 水桶 bucket · 独木舟 canoe · 帆船 sailboat · 快艇 speedboat · 渡轮 ferry · 游轮 passenger-ship',
);

function textWithMergeAdvice(top: number, use: string): Chain['about'] {
  return (level) => (level < top ? `${use}，合成更划算。` : `${use}。`);
}

// ---- goods ----

export const flower = defineChain(
  [20011, 10051],
  ['flower', '鲜花', '盆栽开的花，邻居柿子最爱。'],
  '小白花 blossom · 樱花 cherry-blossom · 郁金香 tulip · 月季 rose · 扶桑 hibiscus · 向日葵 sunflower · 风信子 hyacinth · 莲花 lotus · 花束 bouquet',
);
export const fruit = defineChain(
  [20012, 10061],
  ['fruit', '水果', '盆栽结的果，邻居白果天天要。'],
  '樱桃 cherries · 草莓 strawberry · 葡萄 grapes · 柠檬 lemon · 苹果 red-apple · 桃子 peach · 芒果 mango · 菠萝 pineapple · 西瓜 watermelon',
);
export const dessert = defineChain(
  [20013, 10071],
  ['dessert', '甜点', '甜到心里，满巷子都香。'],
  '曲奇 cookie · 甜甜圈 doughnut · 华夫饼 waffle · 松饼 pancakes · 布丁 custard · 冰淇淋 ice-cream · 纸杯蛋糕 cupcake · 草莓蛋糕 shortcake · 生日蛋糕 birthday-cake',
);
export const meal = defineChain(
  [20014, 10081],
  ['meal', '热饭', '香喷喷的，栗叔收工就想吃。'],
  '米饭 cooked-rice · 饭团 rice-ball · 饺子 dumpling · 三明治 sandwich · 汉堡 hamburger · 咖喱饭 curry-rice · 汤面 steaming-bowl · 便当 bento-box',
);
export const tea = defineChain(
  [20015, 10091],
  ['tea', '茶饮', '双耳锅端出的，邻居慢慢最爱喝。'],
  '清水 droplet · 牛奶 glass-of-milk · 果汁 beverage-box · 热茶 teacup-without-handle · 咖啡 hot-beverage · 奶茶 bubble-tea · 鲜果茶 tropical-drink · 一壶好茶 teapot',
);
export const wood = defineChain(
  [20016, 10101],
  ['wood', '木工', '栗叔的手艺，结实又好看。'],
  '木头 wood · 木梯 ladder · 木椅 chair · 木门 door · 木床 bed · 沙发 couch-and-lamp · 木屋 hut · 小房子 house · 花园房 house-with-garden',
);
export const gadget = defineChain(
  [20017, 10111],
  ['gadget', '电器', '邻居墨豆修好的，通电就能用。'],
  '插头 electric-plug · 灯泡 light-bulb · 手电筒 flashlight · 收音机 radio · 电话 telephone · 电视 television · 笔记本电脑 laptop · 台式电脑 desktop-computer · 机器人 robot',
);
export const clothes = defineChain(
  [20018, 10121],
  ['clothes', '衣服', '邻居蜜柑一针一线缝的，很舒服。'],
  '袜子 socks · 手套 gloves · 围巾 scarf · 帽子 billed-cap · 短袖 t-shirt · 牛仔裤 jeans · 大衣 coat · 连衣裙 dress',
);
export const bags = defineChain(
  [20019, 10131],
  ['bags', '包包', '邻居蜜柑的新款，出门必带。'],
  '零钱包 purse · 手拿包 clutch-bag · 手提包 handbag · 购物袋 shopping-bags · 双肩包 backpack · 公文包 briefcase · 行李箱 luggage',
);
export const sea = defineChain(
  [20020, 10141],
  ['sea', '海洋', '渔船带回的，荷荷都认得。'],
  '小虾 shrimp · 螃蟹 crab · 海鱼 fish · 热带鱼 tropical-fish · 河豚 blowfish · 章鱼 octopus · 海龟 turtle · 海豚 dolphin · 鲸鱼 whale · 喷水鲸 spouting-whale',
);
export const treasure = defineChain(
  [20021, 10151],
  ['treasure', '珍宝', '从海里捞起来的，亮晶晶。'],
  '海螺 spiral-shell · 珊瑚 coral · 珍珠贝 oyster · 戒指 ring · 梳妆镜 mirror · 王冠 crown',
);
export const music = defineChain(
  [20022, 10161],
  ['music', '乐器', '工具箱做的，一响就热闹。'],
  '手铃 bell · 沙锤 maracas · 笛子 flute · 小鼓 drum · 小号 trumpet · 吉他 guitar · 小提琴 violin · 手风琴 accordion · 萨克斯 saxophone',
);
export const birds = defineChain(
  [20023, 10171],
  ['birds', '小鸟', '百年大树上的鸟窝，就是它们的家。'],
  '蛋 egg · 破壳小鸡 hatching-chick · 小鸡 front-facing-baby-chick · 母鸡 chicken · 公鸡 rooster · 天鹅 swan · 火烈鸟 flamingo · 孔雀 peacock · 凤凰 phoenix-bird',
);

// ---- gifts ----

export const gift = defineChain(
  [20024, 10181],
  ['gift', '礼盒', textByLevel('订单送的，合成到礼盒就能打开。', [3, '打开以后，里面都归你。'])],
  '红包 red-envelope · 纸箱 package · 礼盒 wrapped-gift · 爱心礼盒 heart-with-ribbon · 玉色宝箱 chest:jade · 紫晶宝箱 chest:grape',
);

// ---- from the neighbours ----

/** The mailbox produces without being tapped. Side orders give the letters that merge into it. */
export const mailbox = defineChain(
  [20060, 10301],
  [
    'mailbox',
    '信箱',
    textByLevel('订单送来的信，攒两封立起信箱。', [2, '街坊路过，会往里放点小东西。']),
  ],
  '街坊来信 love-letter · 信箱 closed-mailbox-with-raised-flag · 邮筒 postbox',
);
/**
 * Quick orders give the pieces, and a final order asks for the finished album. After that, the
 * chain disappears from the game.
 */
export const album = defineChain(
  [20061, 10311],
  ['album', '老相册', '订单送的旧东西，凑成相册有人要。'],
  '旧底片 film-frames · 老照片 framed-picture · 旧相机 camera · 老相册 notebook-with-decorative-cover',
);

// ---- resources: their worth is in `main-items.ts` ----

export const star = defineChain(
  [20031, 10215],
  ['star', '星星', { pays: '颗星星' }],
  '星屑 heap:star:1 · 星星 heap:star:2 · 一捧星星 heap:star:3 · 星星罐 heap:star:4 · 星星篮 heap:star:5',
);
export const power = defineChain(
  [20032, 10220],
  ['power', '体力', { pays: '点体力' }],
  '火花 heap:high-voltage:1 · 闪电 heap:high-voltage:2 · 一捧闪电 heap:high-voltage:3 · 闪电罐 heap:high-voltage:4 · 闪电篮 heap:high-voltage:5',
);
/**
 * Appears after merges of high-level items. The ids aren't in sequence, because the guide refers to
 * the second item by 10229.
 */
export const giftStar = defineChain(
  [20033, [10225, 10229, 10226, 10227, 10228]],
  ['luckystar', '福星', { pays: '颗星星' }],
  '福星屑 heap:star:1@gold · 福星 heap:star:2@gold · 一捧福星 heap:star:3@gold · 福星罐 heap:star:4@gold · 福星篮 heap:star:5@gold',
);
export const diamond = defineChain(
  [20034, 10230],
  ['diamond', '钻石', { pays: '颗钻石' }],
  '碎钻 heap:gem-stone:1 · 钻石 heap:gem-stone:2 · 一捧钻石 heap:gem-stone:3 · 钻石罐 heap:gem-stone:4 · 钻石篮 heap:gem-stone:5 · 钻石箱 heap:gem-stone:6',
);
export const coin = defineChain(
  [20035, 10251],
  ['coin', '金币', { pays: '枚金币' }],
  '小铜钱 heap:coin:1 · 金币 heap:coin:2 · 一捧金币 heap:coin:3 · 金币罐 heap:coin:4 · 金币篮 heap:coin:5 · 金币箱 heap:coin:6',
);

// ---- helpers and items of live events ----

export const bag = defineChain(
  [20041, 10241],
  ['bag', '套娃', '订单送的，层层都藏着小礼物。'],
  '套娃 nesting-dolls',
);
export const wand = defineChain(
  [20042, 10242],
  ['wand', '魔法棒', '拖到订单物品上，它就升一级。'],
  '魔法棒 tool:magic-wand',
);
export const saw = defineChain(
  [20044, 10243],
  ['saw', '小锯子', '拖到订单物品上，分成两件低一级的。'],
  '小锯子 tool:carpentry-saw',
);
export const hourglass = defineChain(
  [20043, 10244],
  ['hourglass', '沙漏', '拖到休息或打开中的东西上，快一小时。'],
  '沙漏 tool:hourglass-done',
);
export const cardBox = defineChain(
  [20045, [10246, 10245]],
  [
    'cardbox',
    '卡盒',
    textByLevel('订单送的，两张合成一个卡盒。', [2, '订单送的，打开得到一张收藏卡。']),
  ],
  '卡盒券 cards:voucher · 卡盒 cards:main',
);
export const seasonCardBox = defineChain(
  [20046, 10248],
  ['seasonbox', '赛季卡盒', '订单送的，打开得到一张赛季卡。'],
  '赛季卡盒 cards:season',
);
export const chefCardBox = defineChain(
  [20058, 10247],
  ['chefbox', '厨神卡盒', '厨房订单送的，打开得到厨神卡。'],
  '厨神卡盒 cards:chef',
);
export const choiceBox = defineChain(
  [20047, 10249],
  ['choice', '自选盒', '通行证里的，三样任你挑一件。'],
  '自选盒 tool:card-file-box · 珍稀自选盒 tool:card-file-box@gold',
);
export const petal = defineChain(
  [20048, 10265],
  ['petal', '花章', textWithMergeAdvice(2, '订单送的，点两下换玫瑰')],
  '花章 rosette · 金花章 rosette@gold',
);
export const jigsawBox = defineChain(
  [BOX_CHAIN, BOX_ITEM],
  ['jigsawbox', '拼图盒', '点两下打开，得到一块拼图。'],
  '拼图盒 jigsaw:box',
);
export const snack = defineChain(
  [SNACK_CHAIN, FIRST_SNACK],
  ['snack', '猫粮', textWithMergeAdvice(5, '点两下喂猫')],
  '一口猫粮 snack:1 · 满碗猫粮 snack:2 · 小鱼饭 snack:3 · 罐头套餐 snack:4 · 海鲜大餐 snack:5',
);
export const scratchTicket = defineChain(
  [TICKET_CHAIN, TICKET],
  ['ticket', '刮刮券', '点两下收好，拿去刮卡。'],
  '刮刮券 ticket',
);
export const bottle = defineChain(
  [20050, 10280],
  ['bottle', '空瓶', '放在棋盘上，萤火虫会飞进来。'],
  '小空瓶 bottle:small · 空瓶 bottle:middle · 大空瓶 bottle:large',
);
export const fullBottle = defineChain(
  [20049, 10285],
  ['fullbottle', '萤火瓶', '装满了光，点一点有礼物。'],
  '小萤火瓶 bottle:small-full · 萤火瓶 bottle:middle-full · 大萤火瓶 bottle:large-full',
);
