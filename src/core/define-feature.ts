import type { BaseController } from './base-controller';
import type { BaseManager } from './base-manager';
import { type Scope, slot } from './port';

/** What a feature adds to the game. The classes of a list are created in the given order. */
export interface FeaturePart {
  /** Created before everything else, even before the content is chosen. */
  readonly framework?: readonly (new () => BaseManager)[];
  /** Created before the login, because the login needs them. */
  readonly forLogin?: readonly (new () => BaseManager | BaseController)[];
  /** Created after the login: the managers of all features, then their controllers. */
  readonly managers?: readonly (new () => BaseManager)[];
  readonly controllers?: readonly (new () => BaseController)[];
  /**
   * Fills ports. It runs before any service exists, so it may look services up only inside its
   * listeners.
   */
  install?(scope: Scope): void;
}

export interface Screens extends FeaturePart {
  /**
   * Loads the module of each view when the view is first shown. The keys are the views' registered
   * names.
   */
  readonly views?: Readonly<Record<string, () => Promise<unknown>>>;
  /** Components that only prefabs refer to. They are listed here so that their code is loaded. */
  readonly components?: readonly (new () => object)[];
}

/**
 * A feature consists of rules and screens. The rules are all properties except `screens`, and work
 * without the screens. For example, the bot plays a game that has only rules.
 */
export interface Feature extends FeaturePart {
  readonly screens?: Screens;
}

export const defineFeature = (feature: Feature): Feature => feature;

/** Functions that load the views of all installed features, by the views' names. */
export const viewModules = slot<Partial<Record<string, () => Promise<unknown>>>>('views', {});

export function featuresThenScreens(features: readonly Feature[]): readonly Screens[] {
  return [...features, ...features.flatMap(({ screens }) => screens ?? [])];
}

/** Loads the code of all views in advance, so that no view has to wait for it. */
export async function loadViewModules(features: readonly Feature[]): Promise<void> {
  const modules = featuresThenScreens(features).flatMap(({ views = {} }) => Object.values(views));
  await Promise.all(modules.map((load) => load()));
}
