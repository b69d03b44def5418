/*
 * Describes the columns of entrance buttons as plain data. Each row holds a button's id and
 * optionally the module to which it is limited, and `createButtonData` turns it into an object
 * that looks up the feature's definition by that id. A row is only a candidate: the state read at
 * each refresh decides whether the button can be seen. `ButtonList` moves open buttons forward,
 * but its sort is stable, so the order of the rows settles ties. The centre button has its own
 * list of event types instead of rows.
 */
import { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { GameModule } from '../../core/game-enum';
import { pbMsg } from '../../protocol/messages';

/**
 * A row must have the keys of just one variant, because they tell the variants apart:
 * `createButtonData` checks for `clientButtonType`, and `ButtonList` checks for `activityType` to
 * group the buttons of one live event.
 */
export type ButtonRow = { readonly validModule?: GameModule } & (
  | { readonly clientButtonType: ClientButtonType }
  | { readonly activityType: pbMsg.EnActivityType; readonly clientActivityType: ClientActivityType }
);

/**
 * Turns `ACTIVITY_TYPE_CHEF` into `CHEF`, for example. The condition tests the union of all keys
 * at once, so a single key without the prefix would make this `never`, and no call of
 * `activityButton` would compile.
 */
type Kind = keyof typeof pbMsg.EnActivityType extends `ACTIVITY_TYPE_${infer Name}` ? Name : never;

const { Main, Cup } = GameModule;

/**
 * The id is also the key into `featureButtons`. While no feature has provided a definition under
 * it, the button stays hidden.
 */
const featureButton = (
  name: keyof typeof ClientButtonType,
  validModule?: GameModule,
): ButtonRow => ({
  clientButtonType: ClientButtonType[name],
  validModule,
});

/**
 * `kind` selects the run and `name` the button, so several rows can share one live event. If
 * `CANDY_MATCH` and `CANDY_PASS` are both open, the upper row gets rank 0 and the other rank 1,
 * which puts `CANDY_PASS` behind the first open button of every other group.
 */
const activityButton = (
  kind: Kind,
  name: keyof typeof ClientActivityType,
  validModule?: GameModule,
): ButtonRow => ({
  activityType: pbMsg.EnActivityType[`ACTIVITY_TYPE_${kind}`],
  clientActivityType: ClientActivityType[name],
  validModule,
});

/** Players who have never paid see the button for video gifts higher in the column. */
const mainLeft = (isUnPayUser: boolean): readonly ButtonRow[] => [
  featureButton('PIGGY_BANK'),
  activityButton('MIDATUM', 'MID_AUTUMN_GIFT', Main),
  activityButton('LITTLESHOP', 'LITTLE_SHOP'),
  ...(isUnPayUser ? [featureButton('AD_GIFT')] : []),
  featureButton('LIMIT_GIFT'),
  featureButton('WxRActivityPlugin'),
  featureButton('LEVEL_GIFT'),
  featureButton('TAP_ENTER_GROUP'),
  featureButton('HALLOWEEN_GIFTPACK'),
  featureButton('POWER_GIFT'),
  ...(isUnPayUser ? [] : [featureButton('AD_GIFT')]),
  featureButton('ACTIVITY_PACKAGE'),
  featureButton('ACTIVITY_GIFTPACK'),
  activityButton('BALLOON', 'BALLOON_GIFT'),
  activityButton('FIREFLY', 'FIREFLY_GIFT'),
  activityButton('WORKSHOP', 'WORKSHOP_GIFT'),
  activityButton('CANDY', 'CANDY_GIFT'),
  featureButton('HOT_SALE'),
];

/**
 * The buttons of each column, from top to bottom. A row without a module belongs to both the main
 * game and the cup.
 */
export const ButtonConfig = {
  MainLeftA: mainLeft(true),
  MainLeftB: mainLeft(false),
  MainRight: [
    activityButton('SIGN_IN', 'SIGN_IN', Main),
    activityButton('SCRATCH', 'SCRATCH'),
    activityButton('SCRATCH', 'SCRATCH_PASS', Main),
    activityButton('BALLOON', 'BALLOON_PASS', Main),
    activityButton('WORKSHOP', 'WORKSHOP_PASSS', Main),
    activityButton('CANDY', 'CANDY_MATCH', Main),
    activityButton('CANDY', 'CANDY_PASS', Main),
    activityButton('WORKSHOP', 'WORKSHOP_RANK', Main),
    activityButton('BALLOON', 'BALLOON_RANK', Main),
    activityButton('SPACE_TRAVEL', 'SPACE_TRAVEL', Main),
    activityButton('MIDATUM', 'MID_AUTUMN_PASS', Main),
    activityButton('MIDATUM', 'MID_AUTUMN_RANK', Main),
    activityButton('CHEF', 'CHEF_PASS', Main),
    activityButton('CHEF', 'CHEF_RANK', Main),
    activityButton('BUTTERFLY', 'BUTTERFLY_PASS', Main),
    activityButton('BUTTERFLY', 'BUTTERFLY_RANK', Main),
    activityButton('MAIN_PASS_CARD', 'ROSE_PASS', Main),
    activityButton('MAIN_PASS_CARD', 'ROSE_PASS_RANK', Main),
    activityButton('JIGSAW', 'JIGSAW', Main),
    activityButton('JIGSAW', 'JIGSAW_PASS', Main),
    activityButton('PET', 'PET_PASS', Main),
    activityButton('PET', 'PET_RANK', Main),
    activityButton('FIREFLY', 'FIREFLY_MATCH', Main),
    featureButton('CUP_PASS', Cup),
    featureButton('CUP_RANK', Cup),
    featureButton('CUP_TASK', Cup),
    featureButton('DREAM', Main),
    featureButton('MAIN_LINE_BP'),
    featureButton('LIFELONG_FUND'),
    featureButton('GROWTH_FUND'),
    featureButton('WEEKLY_PASS'),
    featureButton('RETURNING', Main),
    featureButton('INVITE', Main),
    featureButton('SIDEBAR', Main),
    featureButton('ADD_DESKTOP', Main),
    featureButton('ADD_SIGNS', Main),
    featureButton('DAILY_SHARE', Main),
    featureButton('SUBSCRIBE', Main),
  ],
  CardLeft: [
    featureButton('CARD_INTRO'),
    featureButton('CARD_EXCHAGE'),
    featureButton('CARD_HISTORY'),
    featureButton('CARD_DIVINATION'),
  ],
  CardRight: [
    activityButton('MATCH_CARD', 'CARD_PASS'),
    featureButton('CARD_AD'),
    featureButton('CARD_PACKAGE'),
    featureButton('CARD_MARKET'),
  ],
} satisfies Record<string, readonly ButtonRow[]>;

/**
 * The types of live events to which the large centre button can lead. It leads to the first one
 * that is open, or else to the first one that can be shown.
 */
export const centerButtonTypes = [
  pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP,
  pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF,
  pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN,
] as const;
