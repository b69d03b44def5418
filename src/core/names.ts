import { registered } from '../engine';

/**
 * Classes that start-up creates besides those that the game lists by name. They come in the order
 * in which their modules load.
 */
export const ManagerNames: string[] = [];
export const ControllerNames: string[] = [];
export const ViewControllerNames: string[] = [];

type AnyClass = abstract new (...args: never[]) => object;

const listed =
  (list: string[]) =>
  (name: string) =>
  <T extends AnyClass>(type: T, context: ClassDecoratorContext): void => {
    registered(name)(type, context);
    list.push(name);
  };

export const controller = listed(ControllerNames);
export const viewController = listed(ViewControllerNames);
