export { taskPictures } from '../../../../art/task-pass';
