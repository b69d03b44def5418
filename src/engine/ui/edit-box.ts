import { fonts } from '../draw/text/fonts';
import { Label } from '../draw/text/label';
import { host, type TextEntryHandle, type TextPlace } from '../host/host';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import { listenersAt } from '../touch/hit-test';

declare module '../scene/node' {
  interface NodeEvents {
    /** The player changed the text of the edit box on this node. */
    'text-changed': [text: string];
    /** The player has finished writing in the edit box on this node. */
    'text-entered': [text: string];
  }
}

/** A text that the player can edit. A tap opens the host's own text field over it. */
@registered('EditBox')
export class EditBox extends Component {
  maxLength = 100;
  /** Shows the text. If it isn't set, the first label on the node or below it is used. */
  label: Label | null = null;
  placeholder: Node | null = null;

  private written = '';
  private entry: TextEntryHandle | null = null;

  get text(): string {
    return this.written;
  }
  set text(text: string) {
    // Counts whole characters, so that no emoji is cut in two.
    this.written = [...text].slice(0, this.maxLength).join('');
    this.updateLabel();
  }

  override onLoad(): void {
    this.label ??= this.node.getComponentInChildren(Label);
    this.updateLabel();
  }

  override onEnable(): void {
    this.node.on('touch-end', this.openEntry, this);
  }

  override onDisable(): void {
    this.node.offOwner(this);
    this.entry?.close();
  }

  /**
   * Keeps the host's text field over the edit box, which moves when the keyboard shrinks the screen
   * or when its window moves.
   */
  override lateUpdate(): void {
    // Closes the host's text field if something covers the edit box, because the host draws the
    // field above everything in the game.
    if (this.entry && this.isCovered) this.entry.close();
    this.entry?.moveTo(this.entryPlace);
  }

  private get isCovered(): boolean {
    const { x, y, width, height } = this.node.worldBounds;
    const [top] = listenersAt(stage.root, { x: x + width / 2, y: y + height / 2 });
    return top !== this.node;
  }

  private openEntry(): void {
    if (this.entry) return;
    const { label } = this;
    this.entry = host().editText({
      ...this.entryPlace,
      text: this.written,
      fontFamilies: label ? fonts.cssFamilies(label.fontFamily) : undefined,
      color: label?.color,
      align: label?.align,
      maxLength: this.maxLength,
      onChange: (text) => this.acceptInput(text),
      onClose: () => this.handleEntryClosed(),
    });
    this.updateLabel();
  }

  /**
   * The place of the host's text field. If the label has a fixed width, the field takes the label's
   * left and right edges, because the label keeps a distance from the frame.
   */
  private get entryPlace(): TextPlace {
    const { node, label } = this;
    const { scale, size } = stage;
    const room = label && label.overflow !== 'none' ? label.node : node;
    const { x, width } = room.worldBounds;
    const { y, height } = node.worldBounds;
    return {
      area: {
        x: x * scale,
        y: (size.height - y - height) * scale,
        width: width * scale,
        height: height * scale,
      },
      fontSize: (label?.fontSize ?? 28) * scale,
    };
  }

  private acceptInput(text: string): void {
    const before = this.written;
    this.text = text;
    if (this.written !== before) this.node.emit('text-changed', this.written);
  }

  private handleEntryClosed(): void {
    this.entry = null;
    this.updateLabel();
    this.node.emit('text-entered', this.written);
  }

  /** While the player is writing, the host's text field shows the text instead of the label. */
  private updateLabel(): void {
    const { label, placeholder, written, entry } = this;
    if (label) label.string = entry ? '' : written;
    if (placeholder) placeholder.active = written === '' && !entry;
  }
}
