import { randomId } from '../domain/randomId.ts';

/** Gives every row of every list in a tab's settings an id of its own, by which the editors tell rows apart. */
export function renewConfigListIds<Config extends object>(config: Config): Config {
  for (const list of Object.values(config))
    if (Array.isArray(list))
      for (const entry of list) if (entry && typeof entry === 'object') Object.assign(entry, { id: randomId() });
  return config;
}
