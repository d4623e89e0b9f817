/** Not every browser tells when it has nothing to do. */
export const whenIdle: (work: () => void, options?: IdleRequestOptions) => unknown =
  globalThis.requestIdleCallback ?? ((work: () => void) => setTimeout(work));
