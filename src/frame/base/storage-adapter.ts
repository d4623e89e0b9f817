/** Texts in the browser's storage. The first area counts; the others are written along and read where it has nothing. */
export class BrowserStorageAdapter {
  readonly getStorage: () => Storage[];

  constructor(getStorage: () => Storage[]) {
    this.getStorage = getStorage;
  }

  getSnapshot(key: string): string | null {
    for (const area of this.getStorage()) {
      const text = area.getItem(key);
      if (text) return text;
    }
    return null;
  }

  getServerSnapshot = () => null;

  setItem(key: string, text: string) {
    for (const area of this.getStorage()) area.setItem(key, text);
    this.dispatchStorageEvent(key, text);
  }

  removeItem(key: string) {
    for (const area of this.getStorage()) area.removeItem(key);
    this.dispatchStorageEvent(key, null);
  }

  subscribe(key: string) {
    return (onChange: () => void) => {
      const listener = (event: StorageEvent) => {
        if (event.storageArea === this.getStorage()[0] && event.key === key) onChange();
      };
      addEventListener('storage', listener);
      return () => removeEventListener('storage', listener);
    };
  }

  /** Browsers tell only the other windows of a write. This tells the hooks of this one. */
  dispatchStorageEvent(key: string, text: string | null) {
    for (const area of this.getStorage()) dispatchEvent(this.buildStorageEvent(key, text, area));
  }

  buildStorageEvent = (key: string, newValue: string | null, storageArea: Storage) =>
    new StorageEvent('storage', { key, newValue, storageArea });
}
