import { Logger } from '../../core/logger';
import type { LaunchQuery } from '../../platform/launch-options';

type RouteHandler = (parameters: LaunchQuery) => void;

/** The actions that other apps can request from the game, by name. */
export class Router {
  private readonly handlers = new Map<string, RouteHandler>();

  registerRouteHandler(name: string, handler: RouteHandler): void {
    this.handlers.set(name, handler);
  }

  route(action: string, parameters: LaunchQuery): void {
    const handler = this.handlers.get(action);
    if (handler) handler(parameters);
    else Logger.debug(`Another app requested the unknown action "${action}".`);
  }
}
