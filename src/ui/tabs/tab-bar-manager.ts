import { BaseManager } from '../../core/base-manager';
import { GameModule } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import type { BaseTabViewController } from './base-tab-view-controller';
import { enterOrLeaveCup } from './enter-or-leave-cup';
import { TabStage } from './tab-stage';

/** Knows the tab bar of each module, and whether the player is in the main game or in a cup. */
@registered('TabBarManager')
export class TabBarManager extends BaseManager {
  /** The main game or the cup. Each has its own tab bar and pages. */
  currentGameModule = GameModule.None;

  private readonly controllers = new Map<GameModule, BaseTabViewController>();
  /** Resolves when the latest change of modules has ended. The next change waits for it. */
  private switching: Promise<void> = Promise.resolve();

  get isInMainModule(): boolean {
    return this.currentGameModule === GameModule.Main;
  }
  get isInCupModule(): boolean {
    return this.currentGameModule === GameModule.Cup;
  }
  /** Controls the current module's whole tab bar, not only the open page. */
  get currentTabViewController(): BaseTabViewController | undefined {
    return this.lookupTabViewController(this.currentGameModule);
  }

  /** Selects the main game or the cup, whichever the player was in when they last played. */
  chooseModule(): void {
    const { curCupId } = PlayerManager.instance.userData.cupData;
    this.currentGameModule = curCupId ? GameModule.Cup : GameModule.Main;
  }

  /**
   * Called when the main screen is ready: opens the first page of the current module. If the player
   * is already changing to another module, waits until that change has ended.
   */
  warmUp(): void {
    void this.switching.then(() => this.currentTabViewController?.enter());
  }

  registerTabViewController(
    module: GameModule,
    controller: BaseTabViewController | null | undefined,
  ): void {
    if (!controller) throw new Error(`tabViewController ${controller} is null`);
    if (this.controllers.has(module)) throw new Error(`tabBarModule ${module} already registered`);
    this.controllers.set(module, controller);
  }

  lookupTabViewController(module: GameModule): BaseTabViewController | undefined {
    return this.controllers.get(module);
  }

  /**
   * Changes the module behind the curtain. Resolves when the player can continue, in the new module
   * or, if that can't be loaded, in the old one. Does nothing if the player has already left
   * `fromModule` by then, for example after a double tap.
   */
  switchBetween(
    fromModule: GameModule,
    toModule: GameModule,
    cupId?: string,
    stage?: TabStage,
  ): Promise<void> {
    const from = this.lookupTabViewController(fromModule);
    const to = this.lookupTabViewController(toModule);
    if (!to) {
      Logger.warn(`switchBetween to ${to} is null, do nothing.`);
      return this.switching;
    }
    const cup = cupId ? `, cupId: ${cupId}` : ', None';
    Logger.debug(`Switch from: ${from?.viewName} to: ${to.viewName}${cup}`);
    this.switching = this.switching.then(async () => {
      if (this.currentGameModule === fromModule) await enterOrLeaveCup(this, to, cupId, stage);
    });
    return this.switching;
  }

  jumpToMainBoard(): void {
    if (this.isInMainModule) this.currentTabViewController?.showViewController(TabStage.Board);
    else if (this.isInCupModule) {
      void this.switchBetween(GameModule.Cup, GameModule.Main, undefined, TabStage.Board);
    }
  }
}
