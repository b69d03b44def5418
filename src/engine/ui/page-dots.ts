import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { PageView } from './page-view';

/**
 * Shows which page is in the middle. The node has one child for each dot, and as many of them are
 * active as there are pages. Inside each dot, the child "on" is active only for the page in the
 * middle.
 */
@registered('PageDots')
export class PageDots extends Component {
  /** If it isn't set, the nearest page view next to or above the node is used. */
  pages: PageView | null = null;

  override onLoad(): void {
    for (let node = this.node.parent; node && !this.pages; node = node.parent) {
      this.pages = node.getComponentInChildren(PageView);
    }
  }

  override onEnable(): void {
    this.pages?.node.on('page-changed', this.updateDots, this);
    this.updateDots();
  }

  override onDisable(): void {
    this.pages?.node.off('page-changed', null, this);
  }

  private updateDots(): void {
    const { pages } = this;
    if (!pages) return;
    this.node.children.forEach((dot, index) => {
      dot.active = index < pages.numPages;
      const mark = dot.find('on');
      if (mark) mark.active = index === pages.pageIndex;
    });
  }
}
