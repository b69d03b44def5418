/*
 * Holds a table that is read by button id to learn what to draw: an icon name or a ready picture,
 * a colour role and a short title. The ids come from four sources that share one flat set of keys:
 * members of two button enums, plain strings such as pet_bow, one id for each piggy bank picture,
 * and ids built from a protocol enum. If two sources give the same id, the entry further down
 * replaces the earlier one. An id that is not listed yields undefined at run time. The bank ids
 * count from 0 in the order of pigIcons, so reordering that list moves pictures between stages.
 */
import {
  ClientActivityType as Activity,
  ClientButtonType as Feature,
} from '../../src/core/button-types';
import { pbMsg } from '../../src/protocol/messages';
import type { RoleName } from './palette';
import { dressedCat } from './pet';
import type { Picture } from './picture';
import { pigIcons } from './piggy-bank';

/**
 * The keys below need the enum's values at run time, so it is taken out of pbMsg as an object and
 * not imported as a type. Its values become part of the last ids in the table: a member with the
 * value 7 would give the id center_7. A changed value in the protocol therefore moves the entry to
 * another id, and code that looks up such a button has to build its id from the same value. The
 * prefix also keeps these ids apart from the ids of the two button enums, which are used as they
 * are.
 */
const { EnActivityType: Type } = pbMsg;

/**
 * `icon` is the name of an icon in the package, or a picture. `title` has at most five characters.
 */
type Look = readonly [icon: string | Picture, role: RoleName, title: string];

/** The look of each entrance button, by its id. The buttons of one event share a colour. */
export const entranceLooks: Readonly<Record<string, Look>> = {
  [Activity.LITTLE_SHOP]: ['shopping-bags', 'rose', '小卖部'],
  [Activity.ROSE_PASS]: ['rose', 'jade', '玫瑰之约'],
  [Activity.ROSE_PASS_RANK]: ['trophy', 'jade', '玫瑰榜'],
  [Activity.JIGSAW]: ['puzzle-piece', 'sky', '拼图时光'],
  [Activity.JIGSAW_PASS]: ['framed-picture', 'sky', '拼图奖励'],
  [Activity.CARD_PASS]: ['crown', 'grape', '赛季奖励'],
  [Activity.BUTTERFLY_PASS]: ['butterfly', 'honey', '蝴蝶花园'],
  [Activity.BUTTERFLY_RANK]: ['sports-medal', 'honey', '蝴蝶榜'],
  [Activity.CHEF_PASS]: ['shallow-pan-of-food', 'honey', '厨神之路'],
  [Activity.CHEF_RANK]: ['trophy', 'honey', '厨神榜'],
  [Activity.SPACE_TRAVEL]: ['rocket', 'grape', '太空旅行'],
  [Activity.PET_PASS]: ['cat-face', 'sky', '猫咪做客'],
  pet_bow: [dressedCat('ribbon'), 'sky', '猫咪做客'],
  pet_crown: [dressedCat('crown'), 'sky', '猫咪做客'],
  [Activity.PET_RANK]: ['trophy', 'sky', '猫咪榜'],
  [Activity.MID_AUTUMN_PASS]: ['moon-cake', 'grape', '团圆佳节'],
  [Activity.MID_AUTUMN_RANK]: ['trophy', 'grape', '团圆榜'],
  [Activity.MID_AUTUMN_GIFT]: ['red-paper-lantern', 'grape', '佳节礼包'],
  [Activity.SIGN_IN]: ['spiral-calendar', 'jade', '签到'],
  [Activity.SCRATCH]: ['mirror-ball', 'rose', '刮刮乐'],
  [Activity.SCRATCH_PASS]: ['party-popper', 'rose', '派对奖励'],
  [Activity.BALLOON_PASS]: ['balloon', 'sky', '气球之旅'],
  [Activity.BALLOON_RANK]: ['trophy', 'sky', '气球榜'],
  [Activity.BALLOON_GIFT]: ['parachute', 'sky', '气球礼包'],
  [Activity.FIREFLY_MATCH]: ['sparkles', 'jade', '萤火森林'],
  [Activity.FIREFLY_GIFT]: ['jar', 'jade', '萤火礼包'],
  [Activity.WORKSHOP_PASSS]: ['woman-fairy', 'jade', '精灵工坊'],
  [Activity.WORKSHOP_RANK]: ['trophy', 'jade', '工坊榜'],
  [Activity.WORKSHOP_GIFT]: ['toolbox', 'jade', '工坊礼包'],
  [Activity.CANDY_MATCH]: ['lollipop', 'grape', '糖果奇遇'],
  [Activity.CANDY_PASS]: ['candy', 'grape', '糖果奖励'],
  [Activity.CANDY_GIFT]: ['cupcake', 'grape', '糖果礼包'],

  [Feature.LEVEL_GIFT]: ['wrapped-gift', 'grape', '升级礼包'],
  [Feature.POWER_GIFT]: ['high-voltage', 'sky', '体力礼包'],
  [Feature.HOT_SALE]: ['crown', 'rose', '特权卡'],
  icon_ex: ['ribbon', 'honey', '体验卡'],
  icon_fun: ['crown', 'grape', '特权卡'],
  icon_ad: ['clapper-board', 'sky', '免广告'],
  [Feature.LIMIT_GIFT]: ['alarm-clock', 'honey', '限时礼包'],
  [Feature.GROWTH_FUND]: ['seedling', 'honey', '成长基金'],
  [Feature.LIFELONG_FUND]: ['deciduous-tree', 'honey', '终身基金'],
  [Feature.ACTIVITY_PACKAGE]: ['package', 'sky', '拼图礼包'],
  [Feature.ACTIVITY_GIFTPACK]: ['confetti-ball', 'rose', '派对礼包'],
  [Feature.HALLOWEEN_GIFTPACK]: ['ghost', 'grape', '南瓜礼包'],
  [Feature.AD_GIFT]: ['popcorn', 'sky', '放映厅'],
  ...Object.fromEntries(pigIcons.map((pig, stage) => [`bank_${stage}`, [pig, 'sky', '存钱罐']])),
  [Feature.WEEKLY_PASS]: ['battery', 'sky', '周享特典'],
  [Feature.MAIN_LINE_BP]: ['clipboard', 'rose', '每日任务'],
  [Feature.DREAM]: ['crescent-moon', 'grape', '好梦星图'],
  [Feature.RETURNING]: ['bouquet', 'rose', '欢迎回来'],
  [Feature.INVITE]: ['love-letter', 'sky', '邀请好友'],
  [Feature.TAP_ENTER_GROUP]: ['speech-balloon', 'jade', '玩家群'],
  [Feature.WxRActivityPlugin]: ['teddy-bear', 'honey', '福利'],
  [Feature.SIDEBAR]: ['door', 'jade', '入口有奖'],
  [Feature.ADD_DESKTOP]: ['mobile-phone-with-arrow', 'sky', '加到桌面'],
  [Feature.ADD_SIGNS]: ['bookmark', 'jade', '添加彩签'],
  [Feature.DAILY_SHARE]: ['megaphone', 'honey', '每日分享'],
  [Feature.SUBSCRIBE]: ['bell', 'grape', '订阅'],
  [Feature.CUP_PASS]: ['crown', 'sky', '杯赛奖励'],
  [Feature.CUP_RANK]: ['trophy', 'grape', '杯赛榜'],
  [Feature.CUP_TASK]: ['scroll', 'jade', '杯赛玩法'],
  [Feature.CARD_INTRO]: ['open-book', 'sky', '玩法'],
  [Feature.CARD_EXCHAGE]: ['handshake', 'jade', '交换'],
  [Feature.CARD_HISTORY]: ['books', 'honey', '往期'],
  [Feature.CARD_DIVINATION]: ['crystal-ball', 'rose', '占卜'],
  [Feature.CARD_AD]: ['popcorn', 'sky', '每日卡盒'],
  [Feature.CARD_PACKAGE]: ['wrapped-gift', 'honey', '卡盒礼包'],
  [Feature.CARD_MARKET]: ['balance-scale', 'jade', '集市'],

  [`center_${Type.ACTIVITY_TYPE_CHALLENGE_CUP}`]: ['trophy', 'sky', '杯赛'],
  [`center_${Type.ACTIVITY_TYPE_CHEF}`]: ['cook', 'honey', '小巷厨神'],
  [`center_${Type.ACTIVITY_TYPE_HALLOWEEN}`]: ['jack-o-lantern', 'grape', '南瓜派对'],
};
