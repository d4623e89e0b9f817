/** What the named groups of an expression take out of a text; nothing where it can't be read, doesn't match or has none. */
export function namedGroups(expression: string, text: string): [name: string, captured: string][] {
  try {
    return Object.entries(new RegExp(expression).exec(text)?.groups ?? {}).map(([name, found]) => [name, found ?? '']);
  } catch {
    return [];
  }
}
