import { readFileSync } from 'node:fs';
import type { Operations } from '../context.ts';
import { create, update } from '../write.ts';

/** What is known of the server itself. */
export const operations: Operations = {
  version: () => version(),
  requiredClientVersion: () => version(),

  serverSettings: (_, { store }) => store.all('ServerSettings')[0] ?? {},

  updateServerSettings({ serverSettings }, context) {
    const [settings] = context.store.all('ServerSettings');
    if (settings) update(context, 'ServerSettings', settings._id, serverSettings);
    else create(context, 'ServerSettings', serverSettings);
    return { success: true };
  },
};

/** Client and server are built together, so each requires the other's version. */
const version = (): string => JSON.parse(readFileSync('package.json', 'utf8')).version;
