/** Prefix of the preference keys under which the device stores the player's record. */
export const GameSynchronizeKey = { UserDataKey: 'KestoMerge-Beta-v8' } as const;

/** Keys of preferences that several features use. */
export const GamePreferenceKey = {
  RequestSubscribeKey: 'request_subscribe_key',
  RequestGameUpdateNoticeKey: 'request_game_update_notice_key',
  UserAdBubbleCount: 'user_ad_bubble_count',
  ActivityPackageShowCountKey: 'ActivityPackageShowTime',
  subscribePopCount: 'subscribePopCount',
  newcomerOffers: 'newcomerOffers',
  ActivityGiftPackShowCountKey: 'ActivityGiftPackShowTime',
  DoubleBet: 'com.game.board.doubleBet',
  DoubleBetUsed: 'com.game.board.doubleBetUsed',
  BalloonGiftPackShowCountKey: 'BalloonGiftPackShowTime',
} as const;

/**
 * Analytics events that occur very often. Only players with `needTrackEvent` report them, except in
 * test builds, which report all.
 */
export const ReduceTrackEventNames: ReadonlySet<string> = new Set([
  'ad_start',
  'task_level',
  'building_level',
  'gift_trigger',
  'butterfly_get',
  'butterfly_com_lose',
  'cat_get',
  'butterflyfrenzy_lose',
  'naughtyball_lose',
  'butterflyfrenzy_get',
  'main_card_task',
  'naughtyball_get',
  'watch_ad_tap',
  'watch_ad_completed',
  'firefly_event_start',
  'firefly_event_end',
  'firefly_get',
  'match_activity_open',
  'select_wish_card',
  'ranklist_open',
  'ranklist_peak_open',
  'ranklist_region_open',
  'input_material',
  'inventory_card',
  'tap_explanation',
  'tap_ball_wishcard',
  'wish_finished',
]);

export const DoubleBetTrackEventName = 'double_bet_toggle';
