export * from './button';
export * from './form';
export * from './list';
export * from './node';
export * from './parts';
export * from './picture';
export * from './text';
export * from './window';
