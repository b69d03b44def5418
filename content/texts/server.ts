/** What the player has to know about the server and about the save. */
export const serverTexts = {
  logged_in_elsewhere: '你的小巷在另一台设备上打开了，这边先关门啦',
  save_damaged: '这份进度有点不对劲，重新进入就能回到上次存好的地方',

  net_server_closed: '小巷正在打扫，过一会儿再来吧',
  net_game_update: '小巷有了新版本，关上再打开就能用上',
  net_login_again: '进度和小巷里的记录对不上，请重新进入',
};
