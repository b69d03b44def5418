import { readLayout } from './board-layout';
import * as chains from './main-chains';
import type { Tables } from './rows';

/**
 * A potted plant in the middle of free cells, and round it what its flowers and fruits open. Each
 * corner, and the left side, hides a producer in pieces that lie in a row: an order brings the
 * missing first one, and merging along the row makes it whole.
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
