import '../../src/engine/host/node/environment';
import { pathToFileURL } from 'node:url';
import { readComponents } from './components';

// Importing this file registers the classes of all components that a prefab can contain.
for (const file of readComponents().files) await import(pathToFileURL(file).href);
