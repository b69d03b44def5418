/**
 * Texts of the map of the lane, the collection, the choices in a room, and the window that sells
 * energy for diamonds.
 */
export const mapTexts = {
  map_watch: '重温',
  map_locked: '布置好上一间就解锁',
  map_soon: '敬请期待',
  map_watch_failed: '网络有点慢，等会儿再看吧',
  area_dont_have: '这条街还在装修，很快就开放啦',

  puzzle_warm_up: '咦，谁在这儿呀？',
  puzzle_price: '选错了，星星也会用掉哦',
  puzzle_hungry: '小猫饿啦，给它什么？',
  puzzle_cold: '小猫有点冷，给它什么？',
  puzzle_muddy: '小猫滚了一身泥，用什么？',
  puzzle_wet: '洗完湿漉漉，给它什么？',
  puzzle_rain: '下雨啦，给小猫什么？',
  puzzle_afraid: '小猫怕水，给它什么？',
  puzzle_renovate_room: '一起动手布置吧！',

  atlas_item: '小巷',
  atlas_unknown: '还没发现它，再找找吧',
  atlas_cup: '杯赛',
  atlas_chef: '菜谱',

  UI_room_need_migrate: '小巷翻新啦',
  UI_room_migrate_content: '以前装扮用掉的星星，\n都还给你。来布置新家吧！',
  migrate_take: '收下',
};
