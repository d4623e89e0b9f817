type Config = { position1?: string | null; position2?: string | null } | null;

/** A setup names a configuration by its two positions, so no other may have the same. */
export function hasDuplicatePositionPairs(configs: readonly Config[] | null | undefined): boolean {
  const pairs = (configs ?? []).map((config) => JSON.stringify([config?.position1 ?? '', config?.position2 ?? '']));
  return new Set(pairs).size < pairs.length;
}
