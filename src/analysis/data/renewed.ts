const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** What a record has, as a newer one has it; the same object if that is no different. Lists stay as they are. */
export function renewed<Held extends object>(held: Held, newer: Record<string, unknown>): Held {
  const changes = Object.entries(held).flatMap(([key, value]) => {
    const now = newer[key];
    if (now === undefined || now === value || Array.isArray(value)) return [];
    const next = isRecord(value) && isRecord(now) ? renewed(value, now) : now;
    return next === value ? [] : [[key, next]];
  });
  return changes.length > 0 ? { ...held, ...Object.fromEntries(changes) } : held;
}
