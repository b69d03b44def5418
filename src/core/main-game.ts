import { registered } from '../engine';

/** What the root component asks of the game, in the order of its calls. */
export interface IGame {
  frontControllerNames(): readonly string[];
  simulateSafeArea(): void;
  prepare(): Promise<void>;
  customManagerNames(): readonly string[];
  controllerNames(): readonly string[];
  viewControllerNames(): readonly string[];
  onLoadRootViewStart(): void;
  rootViewController(): string;
  startGameLogic(): void;
  /**
   * A step of the start failed. Settles when the player wants to try again; the step then runs
   * once more.
   */
  waitForRetry(error: unknown): Promise<void>;
}

const OPERATIONS: readonly (keyof IGame)[] = [
  'frontControllerNames',
  'simulateSafeArea',
  'prepare',
  'customManagerNames',
  'controllerNames',
  'viewControllerNames',
  'onLoadRootViewStart',
  'rootViewController',
  'startGameLogic',
  'waitForRetry',
];

export const MainDecorator = { MainGameEntryClassName: '' };

/** Marks the class that the root component starts the game with. */
export function main(name: string) {
  return <T extends new () => object>(type: T, context: ClassDecoratorContext): void => {
    registered(name)(type, context);
    MainDecorator.MainGameEntryClassName = name;
  };
}

export function implementIGame(object: object): object is IGame {
  return OPERATIONS.every((name) => typeof (object as Partial<IGame>)[name] === 'function');
}
