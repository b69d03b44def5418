// Most code outside this folder imports from here. Files inside the folder import each other
// directly.
export { AnswerViewController, PromptAnswerViewController } from './answer-view-controller';
export { type AnyView, BaseView } from './base-view';
export { type AnyViewController, BaseViewController } from './base-view-controller';
export { crossfadeFrame, setFrameAndFadeInIfLate } from './change-frame';
export { ChildView } from './child-view';
export { CommonViewController } from './common/common-view-controller';
export { LoadingManager } from './loading-manager';
export { MainUI } from './main-ui';
export { playSoundIfOnlyWindow, playSoundIfPageUncovered, preloadSounds } from './page-sound';
export { PLButton } from './pl-button';
export { PLTableView, type TableViewDataSource } from './pl-table-view';
export { pulseOnce } from './pulse-once';
export { QueuedViewController } from './queued-view-controller';
export { RedDotManager, type RedDotState, RedDotType } from './red-dot-manager';
export { TableViewCell } from './table-view-cell';
export { ViewManager } from './view-manager';
