import { i18nLabel } from '../../../../core/i18n-label';
import { type Atlas, fade, Node, Sprite, tween } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import type { ThemeRow } from '../../../model/theme-controller';
import { ThemePicture } from '../theme-picture';

/** A card for a board theme or an NPC that the player can choose. */
abstract class ThemeCard extends ChildView {
  private readonly common = this.needs({ name: i18nLabel, tick: Node });

  constructor(
    readonly theme: ThemeRow,
    private readonly onClick: (theme: ThemeRow) => void,
  ) {
    super();
  }

  protected override onInit(): void {
    this.common.name.string = this.theme.themeName;
    this.node.component(PLButton).onTouchEnd = () => this.onClick(this.theme);
  }

  setChosen(isChosen: boolean, seconds: number): void {
    fade(this.common.tick, isChosen, seconds);
  }
}

/** Shows a small version of a board's picture. */
export class BoardCard extends ThemeCard {
  private readonly parts = this.needs({ lane: Node, picture: Node });
  private picture!: ThemePicture;

  protected override onInit(): void {
    super.onInit();
    const { themePicture } = this.theme;
    this.parts.lane.active = !themePicture;
    this.picture = new ThemePicture(this.parts.picture);
    void this.picture.show(themePicture);
  }

  protected override onDestroy(): void {
    this.picture.remove();
  }
}

export class NpcCard extends ThemeCard {
  private readonly parts = this.needs({ head: Sprite, body: Sprite });

  constructor(
    private readonly atlas: Atlas,
    theme: ThemeRow,
    onClick: (theme: ThemeRow) => void,
  ) {
    super(theme, onClick);
  }

  protected override onInit(): void {
    super.onInit();
    const { themePicture } = this.theme;
    // In the atlas, the first NPC is the panda. The panda is the player, so the hamster takes its
    // place here.
    const name = themePicture === 'NPC1' ? 'npc9' : themePicture.toLowerCase();
    for (const part of ['head', 'body'] as const) {
      this.parts[part].frame = this.atlas.frame(`${name}/${part}`);
    }
  }

  override setChosen(isChosen: boolean, seconds: number): void {
    super.setChosen(isChosen, seconds);
    tween(this.node)
      .to(seconds, { opacity: isChosen ? 255 : 130 })
      .start();
  }
}
