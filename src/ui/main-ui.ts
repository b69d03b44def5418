import { ViewLayer } from '../core/framework-enum';
import { Component, Node, registered, Widget } from '../engine';

/**
 * Names of the screen's containers, from bottom to top. All are layers of views, except for "fixed"
 * and "loading".
 */
const containerNames = [
  'Root',
  'Content',
  'Popup',
  'Animation',
  'Guide',
  'Top',
  'fixed',
  'Supreme',
  'loading',
] as const satisfies readonly (keyof typeof ViewLayer | 'fixed' | 'loading')[];

type ContainerName = (typeof containerNames)[number];

/**
 * Creates a container for each layer of views. A container is as large as the screen and has its
 * origin in the middle.
 */
@registered('MainUI')
export class MainUI extends Component {
  static instance: MainUI | null = null;

  private readonly containers = new Map<ContainerName, Node>();

  static uiContainerForLayer(layer: ViewLayer): Node | null {
    return MainUI.instance?.containerNamed(ViewLayer[layer] as ContainerName) ?? null;
  }

  static forEach(call: (container: Node, layer: ViewLayer) => void): void {
    for (const [name, container] of MainUI.instance?.containers ?? []) {
      if (name in ViewLayer) call(container, ViewLayer[name as keyof typeof ViewLayer]);
    }
  }

  containerNamed(name: ContainerName): Node | null {
    return this.containers.get(name) ?? null;
  }

  override onLoad(): void {
    MainUI.instance = this;
    for (const name of containerNames) {
      const container = new Node(name.toLowerCase());
      fillParent(container);
      this.containers.set(name, container);
      this.node.addChild(container);
    }
  }

  override onDestroy(): void {
    if (MainUI.instance === this) MainUI.instance = null;
  }
}

/** Keeps a node as large as its parent, and centred in it. */
export function fillParent(node: Node): void {
  Object.assign(node.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
}
