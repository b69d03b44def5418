import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { PageView } from './page-view';

/**
 * Shows which page stands in the middle: as many of its node's children as there are pages, and in
 * the one of that page the child named "on".
 */
@registered('PageDots')
export class PageDots extends Component {
  /** The one beside or above its node when it isn't set. */
  pages: PageView | null = null;

  override onLoad(): void {
    for (let node = this.node.parent; node && !this.pages; node = node.parent) {
      this.pages = node.getComponentInChildren(PageView);
    }
  }

  override onEnable(): void {
    this.pages?.node.on('page-changed', this.show, this);
    this.show();
  }

  override onDisable(): void {
    this.pages?.node.off('page-changed', null, this);
  }

  private show(): void {
    const { pages } = this;
    if (!pages) return;
    this.node.children.forEach((dot, index) => {
      dot.active = index < pages.numPages;
      const mark = dot.find('on');
      if (mark) mark.active = index === pages.pageIndex;
    });
  }
}
