import { type Frame, fade, type Node, Sprite } from '../../engine';
import { floatPropsForever } from '../../store/gift-packs/offer-motion';
import type { AnyView } from '../../ui';
import { passOf } from '../model/pass-card-controller';
import { PassReward } from '../model/pass-define';
import type { PassName } from '../model/pass-settings';

type PointsIcon = Frame;

/**
 * Places the skin of a pass, the picture at the top of its windows, in `place`. Returns the picture
 * of the pass's points.
 */
export function showSkin(view: AnyView, place: Node, name: PassName): PointsIcon | null {
  const stage = view.getPrefabWithName(`skin_${name}`)?.instantiate();
  if (!stage)
    throw new Error(
      `The prefab of ${view.name} lacks "skin_${name}". Add the pass to content/art/pass-skins.ts.`,
    );
  place.destroyAllChildren();
  place.addChild(stage);
  floatPropsForever(stage);
  showBoughtOutfitParts(stage, name);
  return stage.find('token')?.getComponent(Sprite)?.frame ?? null;
}

const pieces = { middle: PassReward.Middle, high: PassReward.High } as const;

/**
 * Shows the parts of the hero's outfit that belong to the bought tracks. Most passes have a hero
 * without an outfit.
 */
export function showBoughtOutfitParts(hero: Node, passName: PassName): void {
  const outfit = [...hero.walk()].find((node) => node.name === 'outfit');
  for (const [piece, track] of Object.entries(pieces)) {
    const worn = outfit?.find(piece);
    if (worn) fade(worn, passOf(passName).getPaied(track));
  }
}
