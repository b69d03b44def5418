import '../../src/engine/host/node/environment';
import { pathToFileURL } from 'node:url';
import { readComponents } from './components';

// Whoever imports this file can make every component that a prefab may name.
for (const file of readComponents().files) await import(pathToFileURL(file).href);
