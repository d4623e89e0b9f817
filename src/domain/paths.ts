/** Reads a dotted path ("lapKPI.vCar.max") of many records; a key that itself holds the dots comes first. */
export function pathReader(path: string): (record: unknown) => unknown {
  const keys = path.replace(/\[(\w+)\]/g, '.$1').split('.');
  return (record) => {
    if (typeof record !== 'object' || record === null) return undefined;
    if (keys.length > 1 && Object.hasOwn(record, path)) return (record as Record<string, unknown>)[path];
    let value: unknown = record;
    for (const key of keys) {
      if (typeof value !== 'object' || value === null || !Object.hasOwn(value, key)) return undefined;
      value = (value as Record<string, unknown>)[key];
    }
    return value;
  };
}
