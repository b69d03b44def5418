import { builtPage } from './page';
import { serve } from './serve';

await serve(builtPage);
