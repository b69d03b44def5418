import { type Chain, itemOf } from './chain';
import * as chains from './main-chains';

/**
 * The orders from the fourth room on, about as many for each room as pay for it. A cell names the
 * goods that are wanted and, after a plus, the gift with its level: in the last three rooms a size
 * larger. Their ids are their places, so new ones go to the end. Rare goods are asked for beside common
 * ones of the same producer, so that nothing piles up on the board.
 */
const byRoom = {
  // The pot has begun to brew tea, and the tools grow into a toolbox.
  bathroom: `
    tea dessert                    | clothes bags +power3           | flower fruit
    wood gadget +tools3            | sea clothes                    | dessert meal tea
    fruit flower +tree4            | sea treasure                   | clothes wood
    tea flower +gift3              | dessert fruit                  | wood gadget sea
    bags clothes +tools4           | flower meal                    | sea fruit +diamond1
    dessert tea                    | clothes flower                 | gadget wood +power3
    treasure sea dessert           | fruit tea +needlework3         | flower clothes bags
    meal dessert                   | wood sea +tree4                | fruit flower
    clothes bags                   | tea dessert meal +power3       | sea treasure
    gadget flower                  | wood clothes +gift3            | fruit dessert
    flower sea                     | bags fruit +diamond1           | wood gadget tea
  `,
  // The toolbox makes instruments.
  study: `
    music wood                     | dessert tea +power3            | gadget wood flower
    clothes fruit                  | sea treasure +boat3            | wood music gadget
    flower dessert                 | bags clothes +gift4            | meal tea dessert
    fruit flower +tree4            | gadget music                   | sea clothes
    wood dessert +power3           | flower fruit tea               | treasure sea
    music wood +tree4              | clothes bags meal              | dessert fruit
    gadget wood +diamond1          | sea flower                     | tea dessert clothes
    wood music +gift3              | fruit bags                     | sea treasure flower
    dessert meal +tree4            | gadget clothes                 | flower fruit
    music gadget wood +power4
    sea bags                       | dessert tea +power3            | fruit clothes
    wood gadget                    | flower treasure sea +boat3     | meal dessert
    music wood                     | clothes flower +gift3          | fruit tea gadget
  `,
  // Birds nest in the old tree.
  flowerShop: `
    birds flower                   | dessert tea                    | flower fruit +power3
    wood gadget                    | sea clothes +needlework4       | fruit birds flower
    meal dessert                   | wood music +gift3              | flower bags clothes
    sea treasure                   | birds fruit +diamond1          | tea dessert flower
    gadget wood                    | clothes sea +boat4             | flower fruit birds
    dessert meal +power3           | music wood                     | bags clothes
    flower sea +gift4              | fruit tea dessert              | wood gadget clothes
    birds flower +power3           | treasure sea                   | dessert fruit
    clothes bags +kitchen4         | flower wood music              | meal tea
    fruit flower +gift3            | sea gadget                     | dessert clothes
    flower birds fruit +power4
    sea treasure                   | wood gadget +tools3            | dessert tea
    bags clothes                   | birds flower +power3           | music wood sea
    meal dessert                   | fruit clothes +diamond1        | flower fruit birds
  `,
  teaHouse: `
    tea dessert                    | wood gadget +power4            | flower birds
    clothes bags                   | dessert meal tea +kitchen4     | sea treasure
    fruit flower                   | music wood +gift4              | tea dessert fruit
    sea clothes                    | meal dessert +diamond2         | wood gadget music
    birds fruit flower             | bags clothes +power4           | tea sea
    dessert flower                 | wood treasure +tools4          | clothes fruit
    tea meal dessert               | sea gadget +gift5              | flower fruit
    music wood clothes             | dessert tea +power4            | treasure sea bags
    birds flower                   | fruit dessert +needlework4     | gadget wood
    clothes sea                    | meal tea +gift4                | flower fruit birds
    wood music                     | dessert bags clothes +kitchen4 | sea treasure
    fruit tea                      | flower gadget +power4          | dessert meal
    wood sea                       | clothes birds +gift5           | tea dessert flower
    gadget wood                    | sea treasure +boat3            | fruit flower
    clothes bags                   | tea meal +power4               | music wood gadget
    birds fruit                    | sea clothes +gift4             | dessert tea fruit
  `,
  ferry: `
    sea treasure                   | wood gadget +power4            | fruit flower
    dessert meal sea               | clothes bags +boat4            | birds flower fruit
    wood music                     | tea dessert +gift4             | sea clothes
    treasure sea wood              | flower fruit +diamond2         | gadget wood
    dessert tea meal               | bags clothes +power4           | sea birds
    flower dessert                 | music gadget wood +tools4      | treasure sea
    fruit clothes                  | meal dessert +gift5            | flower birds sea
    wood tea                       | clothes bags fruit +boat4      | sea treasure
    dessert flower                 | gadget music +power4           | fruit birds
    sea wood clothes               | tea dessert +gift4             | flower fruit
    treasure sea bags              | wood gadget +needlework4       | meal dessert
    clothes flower                 | sea fruit +power4              | music wood tea
    birds flower dessert           | treasure sea +diamond2         | clothes bags
    fruit meal                     | wood gadget sea +gift5         | dessert tea
    flower fruit                   | clothes music +power5          | sea treasure birds
  `,
  // All the lane gets ready for the feast.
  courtyard: `
    flower birds                   | wood gadget +power4            | dessert tea
    sea treasure clothes           | fruit flower +gift4            | music wood
    meal dessert tea               | clothes bags +diamond2         | birds fruit flower
    sea gadget                     | wood dessert +power4           | treasure sea
    flower clothes                 | tea meal +kitchen4             | music gadget wood
    fruit birds                    | bags clothes sea +gift5        | dessert flower
    wood fruit                     | sea treasure +boat4            | tea dessert meal
    flower fruit                   | clothes gadget +power4         | wood music
    birds flower sea               | dessert bags +gift4            | fruit tea
    treasure sea                   | wood gadget clothes +tools4    | meal dessert
    flower birds fruit             | music wood +power4             | clothes bags
    sea dessert                    | tea flower +diamond2           | gadget wood
    fruit meal dessert             | treasure sea +gift5            | clothes flower
    birds fruit                    | wood music tea +power5         | sea bags
    dessert meal                   | flower gadget +gift4           | clothes treasure
    fruit tea sea                  | music birds +power5            | flower dessert fruit +gift6
  `,
};

function chainNamed(name: string): Chain {
  const found = Object.values(chains).find(({ group }) => group === name);
  if (!found) throw new Error(`An order names "${name}", which is no chain.`);
  return found;
}

function readCell(cell: string): readonly [wanted: Chain[], gives?: string] {
  const [goods = '', gift] = cell.trim().split(' +');
  const wanted = goods.split(' ').map(chainNamed);
  return gift ? [wanted, itemOf(chainNamed(gift.slice(0, -1)), Number(gift.at(-1)))] : [wanted];
}

export const laterOrders = Object.values(byRoom)
  .flatMap((cells) => cells.trim().split(/[|\n]/))
  .map(readCell);
