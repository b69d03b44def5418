/*
 * Defines the names under which login results are stored, and maps activity types to the names for
 * their final rankings. A reader with a ranking's type looks up its key in the map, and uses that
 * key to find the data.
 */
import { pbMsg } from '../../protocol/messages';

const { EnActivityType } = pbMsg;

/** Under these names the login leaves its results to the rest of the start. */
export const LoginContext = {
  LastLoginKey: 'LastLogin',
  UserTypeKey: 'UserType',
  UserDataKey: 'UserData',
  UserWatchStoryKey: 'UserWatchStory',
  IsNewUserIdKey: 'IsNewUserId',
  LoginKey: 'Login',
  ActivityKey: 'Activity',
  VersionConfigKey: 'VersionConfig',
  LimitGiftKey: 'LimitGift',
  UserSubscribeDataKey: 'UserSubscribeData',
} as const;

/** The same for rankings that ended while the player was away. */
export enum BalanceData {
  /**
   * The string values are the actual keys, so the code that writes and the code that reads must
   * use the same member. Their spelling need not match the activity: the butterfly's key is
   * "ButtlyBalanceData".
   */
  ButtlyBalanceDataKey = 'ButtlyBalanceData',
  CupBalanceDataKey = 'CupBalanceData',
  MainBalanceDataKey = 'MainBalanceData',
  ChefBalanceDataKey = 'ChefBalanceData',
  PetBalanceDataKey = 'PetBalanceData',
  MidAtumBalanceDataKey = 'MidAtumBalanceData',
  BalloonBalanceDataKey = 'BalloonBalanceData',
  WorkShopBalanceDataKey = 'WorkShopBalanceData',
  TabBalanceDataKey = 'TabBalanceData',
}

/**
 * Each key above belongs to one activity type; for instance, ACTIVITY_TYPE_NEW_RANK leads to
 * "TabBalanceData". For a type without an entry `get` returns undefined, which callers must
 * handle.
 */
export const balanceKeys: ReadonlyMap<number, BalanceData> = new Map([
  [EnActivityType.ACTIVITY_TYPE_BUTTERFLY, BalanceData.ButtlyBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, BalanceData.CupBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD, BalanceData.MainBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_CHEF, BalanceData.ChefBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_PET, BalanceData.PetBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_MIDATUM, BalanceData.MidAtumBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_BALLOON, BalanceData.BalloonBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_WORKSHOP, BalanceData.WorkShopBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_NEW_RANK, BalanceData.TabBalanceDataKey],
]);
