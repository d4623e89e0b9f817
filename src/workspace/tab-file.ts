/** What a tab shows and its settings, as people pass them on in a file. */
export type TabFile = { component?: string; config?: unknown };

export const tabFileName = (tabName: string) => `Config ${tabName} .json`;

/** Nothing for a text that holds no tab. */
export function readTabFile(text: string): TabFile | undefined {
  try {
    const { component, config } = JSON.parse(text);
    return typeof component === 'string' ? { component, config } : undefined;
  } catch {
    return undefined;
  }
}

/** The title of a tab that comes from a file. */
export const tabNameFromFile = (fileName: string) => fileName.split('.')[0] || 'imported';
