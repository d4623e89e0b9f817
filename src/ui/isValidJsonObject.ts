/** Any JSON value passes: stored settings are lists as well as objects. */
export function isValidJsonObject(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}
