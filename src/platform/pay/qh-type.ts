import { ShopModel } from '../../config/models';
import { ShopType } from '../../player/user-shop-data-model';

const qhTypes: Readonly<Partial<Record<number, string>>> = {
  [ShopType.Coin]: '1',
  [ShopType.Diamond]: '2',
  [ShopType.Power]: '3',
};

/** Returns the QH channel's code for the type of a good. Reports to that channel contain it. */
export const getQhType = (goodsId: string): string =>
  qhTypes[ShopModel.getModelById(goodsId)?.type ?? ShopType.None] ?? '999';
