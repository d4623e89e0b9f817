import { useEffect, useState } from 'react';

/** The time in milliseconds, second by second. Who uses it is drawn anew as often. */
export function useNow() {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const clock = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(clock);
  }, []);
  return now;
}
