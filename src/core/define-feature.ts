import type { BaseController } from './base-controller';
import type { BaseManager } from './base-manager';
import { type Scope, slot } from './port';

/** What a feature adds to the game. Classes are created in the order in which they stand here. */
export interface FeaturePart {
  /** Created first of all, before the content is chosen. */
  readonly framework?: readonly (new () => BaseManager)[];
  /** Created before the login, which needs them. */
  readonly front?: readonly (new () => BaseManager | BaseController)[];
  /** Created after the login: the managers of all features, then their controllers. */
  readonly managers?: readonly (new () => BaseManager)[];
  readonly controllers?: readonly (new () => BaseController)[];
  /** Fills ports. It runs before anything is created, so it looks services up only in listeners. */
  install?(scope: Scope): void;
}

export interface Screens extends FeaturePart {
  /** The module of each view by the view's registered name. It loads when the view is first shown. */
  readonly views?: Readonly<Record<string, () => Promise<unknown>>>;
  /** Components that prefabs name and that no code need import. */
  readonly components?: readonly (new () => object)[];
}

/** The rules stand at the top and run by themselves; `screens` is left out where nobody looks. */
export interface Feature extends FeaturePart {
  readonly screens?: Screens;
}

export const defineFeature = (feature: Feature): Feature => feature;

/** The views of all installed features. */
export const viewModules = slot<Partial<Record<string, () => Promise<unknown>>>>('views', {});

/** The rules of all features come before the screens of any. */
export function partsInStartOrder(features: readonly Feature[]): readonly Screens[] {
  return [...features, ...features.flatMap(({ screens }) => screens ?? [])];
}

/** Loads the code of these features' views ahead, so that none of them waits for it. */
export async function loadViewModules(features: readonly Feature[]): Promise<void> {
  const modules = partsInStartOrder(features).flatMap(({ views = {} }) => Object.values(views));
  await Promise.all(modules.map((load) => load()));
}
