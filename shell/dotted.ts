type Values = Record<string, unknown>;

/** The value at a dotted key ("security.jwt"). */
export function valueAt(values: unknown, key: string): unknown {
  return key.split('.').reduce((found, name) => (found as Values | undefined)?.[name], values);
}

/** The same values with another one at a dotted key. */
export function withValueAt(values: Values, key: string, value: unknown): Values {
  const [name, ...rest] = key.split('.');
  if (['__proto__', 'constructor', 'prototype'].includes(name)) throw new Error(`No setting can be called ${name}.`);
  const old = values?.[name];
  const group = old && typeof old === 'object' ? (old as Values) : {};
  return { ...values, [name]: rest.length ? withValueAt(group, rest.join('.'), value) : value };
}
