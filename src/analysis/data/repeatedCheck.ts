import { debounce } from 'es-toolkit';

/** Milliseconds until a check that has failed is made again */
const PAUSE = 5_000;
/** Milliseconds in which the server surely knows whom to tell of what */
const SETTLED = 2_000;

interface Checking {
  isOpen: () => boolean;
  /** Brings up to date what nobody has told of. */
  run: () => Promise<void>;
  onFailure: (error: unknown) => void;
  /** Nothing is left to check. */
  onEnd?: () => void;
}

/** One check at a time: whoever asks for one meanwhile gets another after it. */
export function repeatedCheck({ isOpen, run, onFailure, onEnd }: Checking) {
  let isChecking = false;
  let isDue = false;

  async function check() {
    isDue = true;
    if (isChecking) return;
    isChecking = true;
    while (isDue && isOpen()) {
      isDue = false;
      try {
        await run();
      } catch (error) {
        onFailure(error);
        setTimeout(() => isOpen() && check(), PAUSE);
      }
    }
    isChecking = false;
    onEnd?.();
  }

  // On a slow network a record may change between its answer and the moment from which the server tells of its changes.
  const checkLater = debounce(() => void check(), SETTLED);
  return {
    check,
    checkLater,
    /** For when nobody has told of changes for a while. */
    checkAll() {
      void check();
      checkLater();
    },
  };
}
