/** Milliseconds after which it is done all the same: on a busy machine the browser may never say that it is idle. */
const LATEST = 300;

/** Not every browser tells when it has nothing to do. */
export function whenIdle(work: () => void, options: IdleRequestOptions = { timeout: LATEST }) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, options);
  else setTimeout(work);
}
