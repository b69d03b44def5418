import { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { GameModule } from '../../core/game-enum';
import { pbMsg } from '../../protocol/messages';

export type ButtonRow = { readonly validModule?: GameModule } & (
  | { readonly clientButtonType: ClientButtonType }
  | { readonly activityType: pbMsg.EnActivityType; readonly clientActivityType: ClientActivityType }
);

type Kind = keyof typeof pbMsg.EnActivityType extends `ACTIVITY_TYPE_${infer Name}` ? Name : never;

const { Main, Cup } = GameModule;

const feature = (name: keyof typeof ClientButtonType, validModule?: GameModule): ButtonRow => ({
  clientButtonType: ClientButtonType[name],
  validModule,
});

const activity = (
  kind: Kind,
  name: keyof typeof ClientActivityType,
  validModule?: GameModule,
): ButtonRow => ({
  activityType: pbMsg.EnActivityType[`ACTIVITY_TYPE_${kind}`],
  clientActivityType: ClientActivityType[name],
  validModule,
});

/** The gift for videos stands higher for those who have never paid. */
const mainLeft = (isUnPayUser: boolean): readonly ButtonRow[] => [
  feature('PIGGY_BANK'),
  activity('MIDATUM', 'MID_AUTUMN_GIFT', Main),
  activity('LITTLESHOP', 'LITTLE_SHOP'),
  ...(isUnPayUser ? [feature('AD_GIFT')] : []),
  feature('LIMIT_GIFT'),
  feature('WxRActivityPlugin'),
  feature('LEVEL_GIFT'),
  feature('TAP_ENTER_GROUP'),
  feature('HALLOWEEN_GIFTPACK'),
  feature('POWER_GIFT'),
  ...(isUnPayUser ? [] : [feature('AD_GIFT')]),
  feature('ACTIVITY_PACKAGE'),
  feature('ACTIVITY_GIFTPACK'),
  activity('BALLOON', 'BALLOON_GIFT'),
  activity('FIREFLY', 'FIREFLY_GIFT'),
  activity('WORKSHOP', 'WORKSHOP_GIFT'),
  activity('CANDY', 'CANDY_GIFT'),
  feature('HOT_SALE'),
];

/** The buttons of each column, from the top. A row without a module stands in both. */
export const ButtonConfig = {
  MainLeftA: mainLeft(true),
  MainLeftB: mainLeft(false),
  MainRight: [
    activity('SIGN_IN', 'SIGN_IN', Main),
    activity('SCRATCH', 'SCRATCH'),
    activity('SCRATCH', 'SCRATCH_PASS', Main),
    activity('BALLOON', 'BALLOON_PASS', Main),
    activity('WORKSHOP', 'WORKSHOP_PASSS', Main),
    activity('CANDY', 'CANDY_MATCH', Main),
    activity('CANDY', 'CANDY_PASS', Main),
    activity('WORKSHOP', 'WORKSHOP_RANK', Main),
    activity('BALLOON', 'BALLOON_RANK', Main),
    activity('SPACE_TRAVEL', 'SPACE_TRAVEL', Main),
    activity('MIDATUM', 'MID_AUTUMN_PASS', Main),
    activity('MIDATUM', 'MID_AUTUMN_RANK', Main),
    activity('CHEF', 'CHEF_PASS', Main),
    activity('CHEF', 'CHEF_RANK', Main),
    activity('BUTTERFLY', 'BUTTERFLY_PASS', Main),
    activity('BUTTERFLY', 'BUTTERFLY_RANK', Main),
    activity('MAIN_PASS_CARD', 'ROSE_PASS', Main),
    activity('MAIN_PASS_CARD', 'ROSE_PASS_RANK', Main),
    activity('JIGSAW', 'JIGSAW', Main),
    activity('JIGSAW', 'JIGSAW_PASS', Main),
    activity('PET', 'PET_PASS', Main),
    activity('PET', 'PET_RANK', Main),
    activity('FIREFLY', 'FIREFLY_MATCH', Main),
    feature('CUP_PASS', Cup),
    feature('CUP_RANK', Cup),
    feature('CUP_TASK', Cup),
    feature('DREAM', Main),
    feature('MAIN_LINE_BP'),
    feature('LIFELONG_FUND'),
    feature('GROWTH_FUND'),
    feature('WEEKLY_PASS'),
    feature('RETURNING', Main),
    feature('INVITE', Main),
    feature('SIDEBAR', Main),
    feature('ADD_DESKTOP', Main),
    feature('ADD_SIGNS', Main),
    feature('DAILY_SHARE', Main),
    feature('SUBSCRIBE', Main),
  ],
  CardLeft: [
    feature('CARD_INTRO'),
    feature('CARD_EXCHAGE'),
    feature('CARD_HISTORY'),
    feature('CARD_DIVINATION'),
  ],
  CardRight: [
    activity('MATCH_CARD', 'CARD_PASS'),
    feature('CARD_AD'),
    feature('CARD_PACKAGE'),
    feature('CARD_MARKET'),
  ],
} satisfies Record<string, readonly ButtonRow[]>;

/** The centre button leads to the first of these that is open, or else to the first that can be shown. */
export const centerKinds = [
  pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP,
  pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF,
  pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN,
] as const;
