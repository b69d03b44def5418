/** What the player has to know about the server and about the save. */
export const serverTexts = {
  logged_in_elsewhere: '你的小巷在别处打开了，\n这边先关门啦',
  storage_full: '这台设备存不下进度了，\n清出一点空间，下次才不会迷路',
  save_refused: '进度暂时只存在这台设备上，\n先别换设备或清理数据哦',
  play_here: '回到这里玩',
  save_damaged: '这份进度有点不对劲，\n重新进入就能回到上次存好的地方',

  net_server_closed: '小巷正在打扫，过一会儿再来吧',
  net_server_closed_ok: '休息一会',
  net_game_update: '小巷上了新东西，重新进来就能看到',
  net_game_update_ok: '马上去看',
  net_login_again: '进度和小巷里的记录对不上，请重新进入',
  net_login_again_ok: '重新进入',
};
