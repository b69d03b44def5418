import { Label, Node, registered, Skeleton } from '../../engine';
import { ClimbingPassCardView } from '../common/climbing-pass-card-view';
import { BalloonController } from './balloon-controller';

/**
 * The window of the balloon pass. At the first level, a cat sits beside its balloon. With the second
 * level, it takes off, and from then on it flies through the sky.
 */
@registered('BalloonPassCardView')
export class BalloonPassCardView extends ClimbingPassCardView {
  protected readonly event = BalloonController.instance;
  protected override readonly isSwaying = false;
  private readonly own = this.needs({ cat: Skeleton, launch_cloud: Node, res_label: Label });

  override viewPrefabDirectory(): string {
    return 'remote/-balloon/pass';
  }

  protected override onInit(): void {
    super.onInit();
    // At index 0, the cloud is behind the cat.
    this.list.content.addChild(this.own.launch_cloud, 0);
  }

  protected override refresh(): void {
    super.refresh();
    const { launch_cloud, res_label } = this.own;
    launch_cloud.y = this.list.yOfLevel(1);
    res_label.string = String(this.pass.passCardValue);
  }

  protected override waitAt(level: number): void {
    this.own.cat.play(0, level === 1 ? 'Idle' : 'FlyIdle', true);
  }

  protected override takeOffFrom(level: number): void {
    const { cat } = this.own;
    if (level === 1) void cat.playOnce('Fly', 'FlyIdle');
    else cat.play(0, 'FlyIdle', true);
  }

  protected override rejoice(): void {
    void this.own.cat.playOnce('Catch', 'FlyIdle');
  }
}
