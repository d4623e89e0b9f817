/*
 * Keeps readable text in memory beside its compressed form in storage, because compressing is
 * asynchronous while hooks read synchronously. A write shows from the cache at once and reaches
 * the storage later; a read of unknown stored text starts a decompression and sends a storage
 * event when the text is ready. Both kinds of work share one abort controller a key, so that newer
 * work makes older results void.
 */
import { BrowserStorageAdapter } from './storage-adapter.ts';

const IDLE = 10 * 60_000;
const MANY = 10;

/** Large texts, kept as base64 of their gzip form. Reading one for the first time takes a moment. */
export class BrowserStorageAdapterCompressed extends BrowserStorageAdapter {
  lastCacheClear = Date.now();
  /** The text of each key beside the stored form that it belongs to; null while nothing is stored yet. */
  readonly compressionCache = new Map<string, { rawValue: string; compressedValue: string | null }>();
  /**
   * Holds the controller of the latest work on a key, whether it compresses or decompresses.
   */
  readonly compressionController = new Map<string, AbortController>();
  readonly keyLastInteractedWith = new Map<string, number>();
  /**
   * The stored text now being decompressed for a key. Without it, each repeated read would abort
   * the work and start it again.
   */
  readonly #decompressing = new Map<string, string>();

  override subscribe(key: string) {
    this.#touch(key);
    return super.subscribe(key);
  }

  override getSnapshot(key: string): string | null {
    this.#touch(key);
    const stored = super.getSnapshot(key);
    const cached = this.compressionCache.get(key);
    // Also holds right after `setItem`: the cache then carries the old stored form, or null, until
    // the compressed one is written.
    if (cached?.compressedValue === stored) return cached.rawValue;
    if (stored === null) return null;
    if (this.#decompressing.get(key) !== stored) void this.#decompress(key, stored);
    this.clearLikelyUnusedCaches();
    // Until the new text is ready, the previous one stays visible.
    return cached?.rawValue ?? null;
  }

  override setItem(key: string, text: string) {
    this.#touch(key);
    // What was set shows at once, and the next change builds on it, though storing it takes a moment.
    this.compressionCache.set(key, { rawValue: text, compressedValue: super.getSnapshot(key) });
    this.dispatchStorageEvent(key, text);
    void this.#compress(key, text);
  }

  override removeItem(key: string) {
    this.#touch(key);
    // A compression still running would otherwise write the removed value back.
    this.abortRunningCompressionDueToNewValueAndGetNewSignal(key);
    this.compressionCache.delete(key);
    super.removeItem(key);
  }

  abortRunningCompressionDueToNewValueAndGetNewSignal(key: string): AbortSignal {
    this.compressionController.get(key)?.abort('stale, got new value already');
    this.#decompressing.delete(key);
    const controller = new AbortController();
    this.compressionController.set(key, controller);
    return controller.signal;
  }

  clearLikelyUnusedCaches() {
    const now = Date.now();
    if (now - this.lastCacheClear < IDLE || this.compressionCache.size < MANY) return;
    this.lastCacheClear = now;
    for (const key of [...this.compressionCache.keys(), ...this.compressionController.keys()]) {
      // The key being read was touched just before, so its age is about 0 and it stays. A dropped
      // key loses its cached text, not its stored one.
      if (now - (this.keyLastInteractedWith.get(key) ?? 0) <= IDLE) continue;
      this.compressionCache.delete(key);
      this.compressionController.delete(key);
      this.keyLastInteractedWith.delete(key);
    }
  }

  #touch(key: string) {
    this.keyLastInteractedWith.set(key, Date.now());
  }

  async #compress(key: string, text: string) {
    const signal = this.abortRunningCompressionDueToNewValueAndGetNewSignal(key);
    const stored = toBase64(await through(new CompressionStream('gzip'), new TextEncoder().encode(text)));
    if (signal.aborted) return;
    // This must come before the write, whose event makes hooks read at once: they have to find the
    // new stored form in the cache, or they would decompress it again.
    this.compressionCache.set(key, { rawValue: text, compressedValue: stored });
    super.setItem(key, stored);
  }

  async #decompress(key: string, stored: string) {
    const signal = this.abortRunningCompressionDueToNewValueAndGetNewSignal(key);
    // This must follow the call above, which deletes the entry.
    this.#decompressing.set(key, stored);
    try {
      const bytes = Uint8Array.from(atob(stored), (letter) => letter.charCodeAt(0));
      const rawValue = new TextDecoder().decode(await through(new DecompressionStream('gzip'), bytes));
      if (signal.aborted) return;
      this.#decompressing.delete(key);
      this.compressionCache.set(key, { rawValue, compressedValue: stored });
      this.dispatchStorageEvent(key, stored);
    } catch (error) {
      // A failure of outdated work must not remove the newer value.
      if (signal.aborted) return;
      console.error('failed decompressing data, clearing storage', error);
      this.removeItem(key);
    }
  }
}

async function through(stream: CompressionStream | DecompressionStream, bytes: Uint8Array<ArrayBuffer>) {
  const answer = new Response(new Response(bytes).body?.pipeThrough(stream));
  return new Uint8Array(await answer.arrayBuffer());
}

function toBase64(bytes: Uint8Array): string {
  let letters = '';
  // Passing too many arguments in one call can overflow the stack, so bytes go in blocks of
  // 32,768: 70,000 bytes take three rounds, the last with 4,464.
  for (let i = 0; i < bytes.length; i += 0x8000) letters += String.fromCharCode(...bytes.subarray(i, i + 0x8000));
  return btoa(letters);
}
