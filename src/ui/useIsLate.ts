import { useEffect, useState } from 'react';

/** Milliseconds. Most answers come sooner, and a word that came and went in between would only flicker. */
const PATIENCE = 1000;

/** Whether something is awaited for so long that nobody may take the old figures on the screen for the new ones. */
export function useIsLate(isWaiting: boolean) {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(setIsLate, PATIENCE, true);
    return () => {
      clearTimeout(timer);
      setIsLate(false);
    };
  }, [isWaiting]);
  return isWaiting && isLate;
}
