import { PackArrayModel, PackModel } from './models';

/** A number of the game's fine tuning; the fallback counts only where its row is missing. */
export function tunable(id: string, fallback: number): number {
  return PackModel.getModelById(id)?.unlockprice ?? fallback;
}

export function tunableList(id: string, fallback: readonly string[]): readonly string[] {
  return PackArrayModel.getModelById(id)?.unlockprice ?? fallback;
}
