import { GameModule } from '../../core/game-enum';
import { slot } from '../../core/port';
import type { TabBarViewController } from './tab-bar-view-controller';
import type { TabStage } from './tab-stage';

export type TabModule = GameModule.Main | GameModule.Cup;

type Pages = Partial<Record<TabStage, () => TabBarViewController>>;

/**
 * The page behind each tab, provided by the feature that owns it. A tab without a page shows a
 * placeholder.
 */
export const mainPages = slot<Pages>('mainPages', {});
export const cupPages = slot<Pages>('cupPages', {});

const pages: Partial<Record<GameModule, Readonly<Pages>>> = {
  [GameModule.Main]: mainPages,
  [GameModule.Cup]: cupPages,
};

export const pageOf = (module: GameModule, stage: TabStage): TabBarViewController | undefined =>
  pages[module]?.[stage]?.();
