import { readLayout } from './board-layout';
import * as chains from './main-chains';
import type { Tables } from './rows';

/**
 * Board of a new player. In the middle, a potted plant is surrounded by free cells. Around these
 * lie items that the plant's flowers and fruit can open. Each corner, and the left side, hides the
 * pieces of a producer in a row. An order gives the missing first piece, and merging along the row
 * completes the producer.
 */
const layout = `
  ?gift2     ?fruit4    ?meal3      ?dessert4  ?flower5  ?tools4    ?tools3
  ?star1     ?flower4   ?dessert2   ?fruit3    ?meal2    ?tools1    ?tools2
  ?kitchen3  ?dessert1  ~flower3    ~flower2   ~fruit2   ?fruit3    ?flower4
  ?kitchen2  ~kitchen1  .           .          .         ~flower3   ?dessert3
  ?tree2     ~flower2   .           tree4      .         ~fruit1    ?power1
  ?fruit4    ~fruit1    .           .          .         ~flower1   ?tree3
  ?flower4   ?fruit3    ~fruit2     ~flower1   ~flower2  ?dessert2  ?flower3
  ?needlework2 ?needlework1 ?flower3 ?gift1    ?fruit3   ?boat1     ?boat2
  ?needlework3 ?clothes3 ?dessert3  ?diamond1  ?meal3    ?sea3      ?boat3
`;

export const startBoard = {
  mainboards: readLayout(layout, Object.values(chains)).map(({ grid, item, type }) => ({
    id: String(1010001 + grid[1] * 7 + grid[0]),
    grid: [...grid],
    item: Number(item),
    type,
  })),
} satisfies Tables;
