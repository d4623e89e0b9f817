/** Reads a dotted path ("lapKPI.vCar.max") of many records; a key that itself holds the dots comes first. */
export function pathReader(path: string): (record: unknown) => unknown {
  const keys = path.replace(/\[(\w+)\]/g, '.$1').split('.');
  const rests = keys.map((_, at) => keys.slice(at).join('.'));
  return (record) => {
    let value = record;
    for (let at = 0; at < keys.length; at++) {
      if (typeof value !== 'object' || value === null) return undefined;
      const fields = value as Record<string, unknown>;
      if (Object.hasOwn(fields, rests[at])) return fields[rests[at]];
      if (!Object.hasOwn(fields, keys[at])) return undefined;
      value = fields[keys[at]];
    }
    return value;
  };
}
