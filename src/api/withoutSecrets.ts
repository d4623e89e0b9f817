/*
 * Walks arrays and objects recursively and drops entries whose name `isSecretName` matches; where
 * nothing was dropped, the very same reference comes back.
 */
import { isSecretName } from './isSecretName.ts';

/** The same value without its passwords and secrets. */
export function withoutSecrets(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    const list = value.map(withoutSecrets);
    return list.some((one, i) => one !== value[i]) ? list : value;
  }
  const entries = Object.entries(value);
  const kept = entries.filter(([name]) => !isSecretName(name)).map(([name, one]) => [name, withoutSecrets(one)]);
  // Equal lengths mean nothing was dropped, so index `i` names the same entry in both lists.
  const isSame = kept.length === entries.length && kept.every(([, one], i) => one === entries[i][1]);
  return isSame ? value : Object.fromEntries(kept);
}
