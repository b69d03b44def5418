/*
 * Lists seasons as tiles with a cover, a name and the player's progress; a tap on a tile opens
 * that season's groups. The view takes the seasons from its controller and remembers which ones
 * have a tile, so it can be asked to add seasons again without creating duplicates.
 */
import { Entry } from '../../../core/entry';
import { i18nLabel } from '../../../core/i18n-label';
import {
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  ProgressBar,
  registered,
  Sprite,
} from '../../../engine';
import { BaseView, ChildView } from '../../../ui';
import { CardResourceLoader } from '../../face/card-resource-loader';
import type { CardMatchData } from '../../model/card-match-data';
import { CardGroupHistoryViewController, type CardHistoryViewController } from '../album-windows';

/**
 * The tile is filled in once, during setup, and doesn't follow later changes to the season's
 * cards.
 */
class SeasonTile extends ChildView {
  private readonly parts = this.needs({
    cover: Sprite,
    season_name: i18nLabel,
    progress_bar: ProgressBar,
    label: Label,
  });

  constructor(private readonly season: CardMatchData) {
    super();
  }

  protected override onInit(): void {
    const { parts, season } = this;
    const art = new CardResourceLoader(parts.cover);
    // The cover of the season's first group stands for the whole season. The sprite is cleared
    // again when the tile's scope ends.
    art.showCover(season.groupDatas[0]?.id ?? '');
    this.scope.defer(() => art.clearSprite());
    const all = season.groupDatas.flatMap(({ cardDatas }) => cardDatas);
    // Counts cards over all groups together. With two groups of 9 cards and 5 cards locked, the
    // label reads 13/18 and the bar stands at about 0.72.
    const owned = all.filter((card) => !card.isLocked()).length;
    parts.season_name.string = season.name;
    parts.progress_bar.progress = owned / all.length;
    parts.label.string = `${owned}/${all.length}`;
    this.addClickEventListener(this.node, () =>
      Entry.require(CardGroupHistoryViewController).showView(season),
    );
  }
}

/** Lists the past seasons that the player took part in. */
@registered('CardHistoryView')
export class CardHistoryView extends BaseView {
  /**
   * `declare` only narrows the type of the inherited property. A plain field could reset it to
   * undefined, and `onInit` already needs it.
   */
  declare viewController: CardHistoryViewController;
  private readonly parts = this.needs({ seasons: Node, season: Prefab });
  private readonly shown = new Set<CardMatchData>();

  override viewPrefabDirectory(): string {
    return 'remote/-card/history';
  }

  /** A new view is created each time that the window opens, so the seasons are added only here. */
  protected override onInit(): void {
    this.addSeasons();
  }

  /**
   * Can be called again when the controller's list has grown: only seasons without a tile are
   * added, after the existing ones. Seasons are told apart by object identity, so a new object for
   * the same season would get a second tile.
   */
  addSeasons(): void {
    for (const season of this.viewController.historyMatchDatas) {
      if (this.shown.has(season)) continue;
      this.shown.add(season);
      const node = this.parts.season.instantiate();
      this.parts.seasons.addChild(node);
      this.addChildView(new SeasonTile(season)).bindNode(node);
      fadeInNewContent(node);
    }
  }
}
