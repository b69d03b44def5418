import { type Chain, itemIdOf } from './chain';
import * as chains from './main-chains';

/**
 * Orders from the fourth room on. Each room has about as many orders as players need to pay for it.
 * An entry consists of the order's id, the wanted goods and, after a plus, the gift with its level.
 * In the last three rooms, gifts are one size larger. Rare goods are wanted together with common
 * goods of the same producer, so that neither piles up on the board.
 */
const byRoom = {
  // By the time players reach the bathroom, their kitchen also makes tea, and their tools can merge
  // into a toolbox.
  bathroom: `
    40061 tea dessert                | 40062 clothes bags +power3       | 40063 flower fruit
    40064 wood gadget +tools3        | 40065 sea clothes                | 40066 dessert meal tea
    40067 fruit flower +tree4        | 40068 sea treasure               | 40069 clothes wood
    40070 tea flower +gift3          | 40071 dessert fruit              | 40072 wood gadget sea
    40073 bags clothes +tools4       | 40074 flower meal                | 40075 sea fruit +diamond1
    40076 dessert tea                | 40077 clothes flower             | 40078 gadget wood +power3
    40079 treasure sea dessert       | 40080 fruit tea +needlework3     | 40081 flower clothes bags
    40082 meal dessert               | 40083 wood sea +tree4            | 40084 fruit flower
    40085 clothes bags               | 40086 tea dessert meal +power3   | 40087 sea treasure
    40088 gadget flower              | 40089 wood clothes +gift3        | 40090 fruit dessert
    40091 flower sea                 | 40092 bags fruit +diamond1       | 40093 wood gadget tea
  `,
  // The toolbox makes instruments, so orders can ask for them from here on.
  study: `
    40094 music wood                 | 40095 dessert tea +power3        | 40096 gadget wood flower
    40097 clothes fruit              | 40098 sea treasure +boat3        | 40099 wood music gadget
    40100 flower dessert             | 40101 bags clothes +gift4        | 40102 meal tea dessert
    40103 fruit flower +tree4        | 40104 gadget music               | 40105 sea clothes
    40106 wood dessert +power3       | 40107 flower fruit tea           | 40108 treasure sea
    40109 music wood +tree4          | 40110 clothes bags meal          | 40111 dessert fruit
    40112 gadget wood +diamond1      | 40113 sea flower                 | 40114 tea dessert clothes
    40115 wood music +gift3          | 40116 fruit bags                 | 40117 sea treasure flower
    40118 dessert meal +tree4        | 40119 gadget clothes             | 40120 flower fruit
    40121 music gadget wood +power4
    40122 sea bags                   | 40123 dessert tea +power3        | 40124 fruit clothes
    40125 wood gadget                | 40126 flower treasure sea +boat3 | 40127 meal dessert
    40128 music wood                 | 40129 clothes flower +gift3      | 40130 fruit tea gadget
  `,
  // From here on, orders can ask for birds, because players have the oldest tree by then, which
  // produces them.
  flowerShop: `
    40131 birds flower               | 40132 dessert tea                | 40133 flower fruit +power3
    40134 wood gadget                | 40135 sea clothes +needlework4   | 40136 fruit birds flower
    40137 meal dessert               | 40138 wood music +gift3          | 40139 flower bags clothes
    40140 sea treasure               | 40141 birds fruit +diamond1      | 40142 tea dessert flower
    40143 gadget wood                | 40144 clothes sea +boat4         | 40145 flower fruit birds
    40146 dessert meal +power3       | 40147 music wood                 | 40148 bags clothes
    40149 flower sea +gift4          | 40150 fruit tea dessert          | 40151 wood gadget clothes
    40152 birds flower +power3       | 40153 treasure sea               | 40154 dessert fruit
    40155 clothes bags +kitchen4     | 40156 flower wood music          | 40157 meal tea
    40158 fruit flower +gift3        | 40159 sea gadget                 | 40160 dessert clothes
    40161 flower birds fruit +power4
    40162 sea treasure               | 40163 wood gadget +tools3        | 40164 dessert tea
    40165 bags clothes               | 40166 birds flower +power3       | 40167 music wood sea
    40168 meal dessert               | 40169 fruit clothes +diamond1    | 40170 flower fruit birds
  `,
  teaHouse: `
    40171 tea dessert                | 40172 wood gadget +power4        | 40173 flower birds
    40174 clothes bags               | 40175 dessert meal tea +kitchen4 | 40176 sea treasure
    40177 fruit flower               | 40178 music wood +gift4          | 40179 tea dessert fruit
    40180 sea clothes                | 40181 meal dessert +diamond2     | 40182 wood gadget music
    40183 birds fruit flower         | 40184 bags clothes +power4       | 40185 tea sea
    40186 dessert flower             | 40187 wood treasure +tools4      | 40188 clothes fruit
    40189 tea meal dessert           | 40190 sea gadget +gift5          | 40191 flower fruit
    40192 music wood clothes         | 40193 dessert tea +power4        | 40194 treasure sea bags
    40195 birds flower               | 40196 fruit dessert +needlework4 | 40197 gadget wood
    40198 clothes sea                | 40199 meal tea +gift4            | 40200 flower fruit birds
    40201 wood music                 | 40202 dessert bags clothes +kitchen4 | 40203 sea treasure
    40204 fruit tea                  | 40205 flower gadget +power4      | 40206 dessert meal
    40207 wood sea                   | 40208 clothes birds +gift5       | 40209 tea dessert flower
    40210 gadget wood                | 40211 sea treasure +boat3        | 40212 fruit flower
    40213 clothes bags               | 40214 tea meal +power4           | 40215 music wood gadget
    40216 birds fruit                | 40217 sea clothes +gift4         | 40218 dessert tea fruit
  `,
  ferry: `
    40219 sea treasure               | 40220 wood gadget +power4        | 40221 fruit flower
    40222 dessert meal sea           | 40223 clothes bags +boat4        | 40224 birds flower fruit
    40225 wood music                 | 40226 tea dessert +gift4         | 40227 sea clothes
    40228 treasure sea wood          | 40229 flower fruit +diamond2     | 40230 gadget wood
    40231 dessert tea meal           | 40232 bags clothes +power4       | 40233 sea birds
    40234 flower dessert             | 40235 music gadget wood +tools4  | 40236 treasure sea
    40237 fruit clothes              | 40238 meal dessert +gift5        | 40239 flower birds sea
    40240 wood tea                   | 40241 clothes bags fruit +boat4  | 40242 sea treasure
    40243 dessert flower             | 40244 gadget music +power4       | 40245 fruit birds
    40246 sea wood clothes           | 40247 tea dessert +gift4         | 40248 flower fruit
    40249 treasure sea bags          | 40250 wood gadget +needlework4   | 40251 meal dessert
    40252 clothes flower             | 40253 sea fruit +power4          | 40254 music wood tea
    40255 birds flower dessert       | 40256 treasure sea +diamond2     | 40257 clothes bags
    40258 fruit meal                 | 40259 wood gadget sea +gift5     | 40260 dessert tea
    40261 flower fruit               | 40262 clothes music +power5      | 40263 sea treasure birds
  `,
  // In the story, the whole lane prepares for the feast.
  courtyard: `
    40264 flower birds               | 40265 wood gadget +power4        | 40266 dessert tea
    40267 sea treasure clothes       | 40268 fruit flower +gift4        | 40269 music wood
    40270 meal dessert tea           | 40271 clothes bags +diamond2     | 40272 birds fruit flower
    40273 sea gadget                 | 40274 wood dessert +power4       | 40275 treasure sea
    40276 flower clothes             | 40277 tea meal +kitchen4         | 40278 music gadget wood
    40279 fruit birds                | 40280 bags clothes sea +gift5    | 40281 dessert flower
    40282 wood fruit                 | 40283 sea treasure +boat4        | 40284 tea dessert meal
    40285 flower fruit               | 40286 clothes gadget +power4     | 40287 wood music
    40288 birds flower sea           | 40289 dessert bags +gift4        | 40290 fruit tea
    40291 treasure sea               | 40292 wood gadget clothes +tools4 | 40293 meal dessert
    40294 flower birds fruit         | 40295 music wood +power4         | 40296 clothes bags
    40297 sea dessert                | 40298 tea flower +diamond2       | 40299 gadget wood
    40300 fruit meal dessert         | 40301 treasure sea +gift5        | 40302 clothes flower
    40303 birds fruit                | 40304 wood music tea +power5     | 40305 sea bags
    40306 dessert meal               | 40307 flower gadget +gift4       | 40308 clothes treasure
    40309 fruit tea sea              | 40310 music birds +power5        | 40311 flower dessert fruit +gift6
  `,
};

function chainNamed(name: string): Chain {
  const found = Object.values(chains).find(({ group }) => group === name);
  if (!found)
    throw new Error(`An order in later-orders.ts names "${name}", but there is no such chain.`);
  return found;
}

function readCell(cell: string): readonly [id: number, wanted: Chain[], gives?: string] {
  const [order = '', gift] = cell.trim().split(' +');
  const [id, ...goods] = order.trim().split(' ');
  const wanted = goods.map(chainNamed);
  if (!gift) return [Number(id), wanted];
  return [Number(id), wanted, itemIdOf(chainNamed(gift.slice(0, -1)), Number(gift.at(-1)))];
}

export const laterOrders = Object.values(byRoom)
  .flatMap((cells) => cells.trim().split(/[|\n]/))
  .map(readCell);
