/** Messages about the connection to the server and about saving the player's progress. */
export const serverTexts = {
  logged_in_elsewhere: '你的小巷在别处打开了，\n这边先关门啦',
  account_unknown: '小巷找不到这个账号了，\n请重新登录',
  account_unknown_ok: '重新登录',
  storage_full: '这台设备存不下进度了，\n清出一点空间，下次才不会迷路',
  storage_forbidden: '浏览器不让小巷记住进度，\n请允许Cookie，下次才不会迷路',
  save_refused: '进度暂时只存在这台设备上，\n先别换设备或清理数据哦',
  play_here: '回到这里玩',
  save_damaged: '游戏数据异常，请重新登录',

  net_server_closed: '服务器维护中...',
  net_server_closed_ok: '休息一会',
  net_game_update: '游戏有新内容发布啦，\n重启游戏获得。',
  net_game_update_ok: '立即获得',
  net_login_again: '网络异常，请重新登录',
  net_login_again_ok: '确认',
  reward_paid_before: '这份奖励已经到账了',
};
