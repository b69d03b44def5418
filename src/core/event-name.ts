/*
 * Ties event names to the arguments they carry, so that the compiler can check senders and
 * listeners against each other. The constants in `EventName` are literal strings, `EventPayloads`
 * maps such strings to argument tuples, and `GameEvent` and `EventArgs` derive the accepted names
 * and their arguments from both. `EventManager` uses these two types in `addListener` and
 * `dispatch`, so changing a tuple here changes what both sides must pass or accept. The check
 * exists only at compile time: at run time, an event is just its string.
 */
import type { Point } from '../engine';

/** Names of the events that features send to each other through `EventManager`. */
export const EventName = {
  UP_LEVEL: 'up_level',
  UP_RES: 'up_res',
  GUIDE_BEGIN: 'com.game.event.guide.begin',
  GUIDE_END: 'com.game.event.guide.end',
  GUIDE_STEP: 'com.game.event.guide.step',
  AD_STATUS_CHANGE: 'ad_status_change',
  GIFT_PACK_UP: 'gift_pack_up',
  HOT_SALE_UPDATE: 'hot_sale_update',
  TRY_CARD_OVERDUE: 'try_card_overdue',
  ACTIVITY_OPEN_STATUS_CHANGE: 'activity_show_status_change',
  ACTIVITY_ONLINE_STATUS_CHANGE: 'activity_online_status_change',
  UP_LITTLE_SHOP: 'up_little_shop',
  UPDATE_BUTTONS: 'update_buttons',
  NEW_MERGE_ITEM: 'com.game.event.new_merge_item',
  UP_GROWTH_FUND: 'up_growth_fund',
  TAB_BAR_VIEW_FOCUS_CHANGED: 'tab_bar_view_focus_changed',
  UNLOCK_NEW_ROOM_OBJECT: 'unlock_new_room_object',
  UP_PASSCARD_RES: 'up_passcard_res',
  PASSCAED_BUY_SUCCESS: 'passcard_buy_success',
  UPDATE_JIGSAW: 'update_jigsaw',
  ON_SHOW_CALL: 'on_show_call',
  JIGSAW_GAIN: 'jigsaw_gain',
  BANK_PROGRESS_UPDATE: 'bank_progress_update',
  BANK_BUY_SUCC: 'bank_buy_succ',
  GET_SINGLE_REWARD_PASS: 'get_single_reward_pass',
  REJECT_SUBSCRIBE: 'reject_subscribe',
  CARD_VIEW_UPDATE: 'card_view_update',
  CARD_VIDEO_CHEST_CHANGE: 'card_video_chest_change',
  ADD_PASS_EXP: 'add_pass_exp',
  MarketOnLine: 'market_online',
  CUP_ACTIVITY_OPEN_STATUS_CHANGE: 'cup_activity_open_status_change',
  UP_LIFELONG_FUND: 'up_lifelong_fund',
  CHANGE_BOARD_NPC: 'com.game.event.theme.change_board_npc',
  CHANGE_BOARD_THEME: 'com.game.event.theme.change_board_theme',
  CHANGE_ITEM_BG: 'com.game.event.merge.change_item_bg',
  CUP_ACHIEVE_TASK_VALUE_UPDATE: 'cup_achieve_task_value_update',
  DRAWER_VIEW_OPEN: 'drawer_view_open',
  DRAWER_VIEW_CLOSE: 'drawer_view_close',
  SUBSCRIBE_COMPLETE: 'subscribe_complete',
  SPACE_TRAVEL_STATUS_UPDATE: 'space_travel_status_update',
  SPACE_OBJECT_MERGE: 'space_object_merge',
  SPACE_RANK_CHANGE: 'space_rank_change',
  SPACE_GROUP_CHANGE: 'space_group_change',
  HALLOWEEN_STATUS_UPDATE: 'halloween_status_update',
  PET_LIMIT_TASK_COMPLETE: 'pet_limit_task_complete',
  MID_AUTUMN_JOIN_BOARD: 'mid_autumn_join_board',
  MAIN_BP_FINISH_TASK: 'main_bp_finish_task',
  MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE: 'main_bp_achieve_task_value_update',
  MAIN_BP_TASK_VALUE_UPDATE: 'main_bp_task_value_update',
  HALLOWEEN_RES_CHANGE: 'halloween_res_change',
  HALLOWEEN_REMAIN_CHANGE: 'halloween_remain_change',
  HALLOWEEN_RANK_CHANGE: 'halloween_rank_change',
  UP_FIREFLY_MATCH_STATUS: 'up_firefly_match_status',
  FIREFLY_MATCH_SCORE_ADD: 'firefly_match_score_add',
  FIREFLY_MATCH_VALID: 'firefly_match_valid',
  FIREFLY_UPDATA: 'firefly_updata',
  FIREFLY_CLEAR_BOARD_ITEM: 'firefly_clear_board_item',
  REFRESH_TASK_TEMP_VIEW: 'refresh_task_temp_view',
  WORKSHOP_LOOP_TASK_COMPLETE: 'workshop_loop_task_complete',
  WORKSHOP_LOOP_TASK_OPEN: 'workshop_loop_task_open',
  WORKSHOP_LOOP_TASK_LOAD: 'workshop_loop_task_load',
  CANDY_MATCH_STATE_CHANGE: 'candy_match_state_change',
  CANDY_NUM_CHANGE: 'candy_num_change',
  CANDY_DATA_CAHNGE: 'candy_data_change',
} as const;

/**
 * The arguments that each event passes to its listeners. An event of `EventName` that isn't listed
 * passes none. Other layers use `declare module` to add their own events, and events whose
 * arguments have types that are declared there.
 */
export interface EventPayloads {
  /**
   * The key is the constant's value, here 'space_travel_status_update'. The names inside the tuple
   * are labels only, because listeners receive the values by position.
   */
  [EventName.SPACE_TRAVEL_STATUS_UPDATE]: [status: number];
  [EventName.NEW_MERGE_ITEM]: [itemId: string];
  [EventName.UNLOCK_NEW_ROOM_OBJECT]: [objectId: string];
  /**
   * The argument is optional, so a sender may leave it out and listeners must cope with undefined.
   */
  [EventName.AD_STATUS_CHANGE]: [videosLeft?: number];
  [EventName.CHANGE_ITEM_BG]: [gridType?: number];
  [EventName.TAB_BAR_VIEW_FOCUS_CHANGED]: [viewName: string];
  [EventName.UPDATE_JIGSAW]: [update?: { readonly delayUpdate: boolean }];
  [EventName.JIGSAW_GAIN]: [piece: { readonly idx: number; readonly startWorldPosition: Point }];
  /**
   * Both the object and its `force` can be missing, so a listener has to check for both, while
   * `GUIDE_STEP` guarantees its object and `step`.
   */
  [EventName.GUIDE_BEGIN]: [guide?: { readonly force?: boolean }];
  [EventName.GUIDE_STEP]: [guide: { readonly step: string }];
  [EventName.GUIDE_END]: [guide?: { readonly force?: boolean }];
  /**
   * Passes one object, not three arguments. `objID` may be absent.
   */
  [EventName.MAIN_BP_FINISH_TASK]: [
    progress: { readonly type: number; readonly count: number; readonly objID?: string },
  ];
}

/**
 * The second half of the union admits names that are declared only in `EventPayloads`, such as
 * 'framework.open_view' from `FrameworkEvent`. Without it, `dispatch` would reject them.
 */
export type GameEvent = (typeof EventName)[keyof typeof EventName] | keyof EventPayloads;

/**
 * For 'new_merge_item' this gives [itemId: string], and for 'up_level', which has no entry, the
 * empty tuple, so an extra argument doesn't compile. A union of names gives the union of their
 * tuples.
 */
export type EventArgs<Name extends GameEvent> = Name extends keyof EventPayloads
  ? EventPayloads[Name]
  : [];
