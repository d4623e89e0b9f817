import { useEffect, useState } from 'react';

/** The time in milliseconds, second by second or in another `step`. Who uses it is drawn anew as often. */
export function useNow(step = 1000) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const clock = setInterval(() => setNow(Date.now()), step);
    return () => clearInterval(clock);
  }, [step]);
  return now;
}
