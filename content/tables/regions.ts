/*
 * Turns a compact list of provinces into the rows of `rankRegions`. Each id has six digits: two
 * for the province, two for the city and two zeros. A province without listed cities becomes a
 * single row; the others get a row per city and a catch-all row.
 */
import type { Tables } from './rows';

/**
 * City keys must stay from 1 to 98, because `elsewhere` takes 99, and 100 would spill into the
 * province's digits.
 */
type Province = readonly [code: number, name: string, cities?: Readonly<Record<number, string>>];

/** Provinces with their largest cities. The numbers are digits of the official region codes. */
const provinces: readonly Province[] = [
  [11, '北京'],
  [12, '天津'],
  [13, '河北', { 1: '石家庄', 2: '唐山', 6: '保定' }],
  [14, '山西', { 1: '太原', 2: '大同' }],
  [15, '内蒙古', { 1: '呼和浩特', 2: '包头' }],
  [21, '辽宁', { 1: '沈阳', 2: '大连', 3: '鞍山' }],
  [22, '吉林', { 1: '长春', 2: '吉林' }],
  [23, '黑龙江', { 1: '哈尔滨', 2: '齐齐哈尔', 6: '大庆' }],
  [31, '上海'],
  [32, '江苏', { 1: '南京', 2: '无锡', 3: '徐州', 5: '苏州', 10: '扬州' }],
  [33, '浙江', { 1: '杭州', 2: '宁波', 3: '温州', 6: '绍兴' }],
  [34, '安徽', { 1: '合肥', 2: '芜湖', 10: '黄山' }],
  [35, '福建', { 1: '福州', 2: '厦门', 5: '泉州' }],
  [36, '江西', { 1: '南昌', 2: '景德镇', 7: '赣州' }],
  [37, '山东', { 1: '济南', 2: '青岛', 6: '烟台', 13: '临沂' }],
  [41, '河南', { 1: '郑州', 2: '开封', 3: '洛阳' }],
  [42, '湖北', { 1: '武汉', 5: '宜昌', 6: '襄阳' }],
  [43, '湖南', { 1: '长沙', 2: '株洲', 6: '岳阳' }],
  [44, '广东', { 1: '广州', 3: '深圳', 4: '珠海', 6: '佛山', 19: '东莞' }],
  [45, '广西', { 1: '南宁', 2: '柳州', 3: '桂林' }],
  [46, '海南', { 1: '海口', 2: '三亚' }],
  [50, '重庆'],
  [51, '四川', { 1: '成都', 7: '绵阳', 11: '乐山' }],
  [52, '贵州', { 1: '贵阳', 3: '遵义' }],
  [53, '云南', { 1: '昆明', 7: '丽江', 29: '大理' }],
  [54, '西藏', { 1: '拉萨', 2: '日喀则' }],
  [61, '陕西', { 1: '西安', 3: '宝鸡', 4: '咸阳' }],
  [62, '甘肃', { 1: '兰州', 5: '天水' }],
  [63, '青海', { 1: '西宁', 2: '海东' }],
  [64, '宁夏', { 1: '银川', 3: '吴忠' }],
  [65, '新疆', { 1: '乌鲁木齐', 4: '吐鲁番' }],
  [71, '台湾'],
  [81, '香港'],
  [82, '澳门'],
];

/** Last entry of each province, for players from all its other cities. */
const elsewhere = { 99: '其他' };

export const regions = {
  rankRegions: provinces.flatMap(([code, provinceName, cities]) => {
    const provinceNumber = code * 10_000;
    const province = { provinceNumber, provinceName };
    // This row carries no city fields, and its id is the province number, such as 110000 for code
    // 11.
    if (!cities) return [{ id: String(provinceNumber), ...province }];
    // Integer keys are listed in ascending order, so 99 comes last.
    return Object.entries({ ...cities, ...elsewhere }).map(([digits, name]) => {
      // Code 44 with key 3 gives 440000 + 300 = 440300.
      const cityNumber = provinceNumber + Number(digits) * 100;
      // The catch-all name is shared, so the province goes in front: 广东其他.
      const cityName = digits in elsewhere ? provinceName + name : name;
      return { id: String(cityNumber), ...province, cityNumber, cityName };
    });
  }),
} satisfies Tables;
