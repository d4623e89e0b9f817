import { useEffect, useRef } from 'react';
import { ToastContainer } from 'react-toastify';
import { dropStackedNotices } from '../base/dropStackedNotices.ts';
import { closeByKeyboard } from './closeByKeyboard.ts';
import { keepClear } from './keepClear.ts';

/** What has been done, and what has failed: at the top right, clear of what one needs next. Alt+T leads there. */
export function Messages() {
  const frame = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The notices bring their styles when they are first drawn.
    dropStackedNotices();
    const ending = new AbortController();
    if (frame.current) {
      keepClear(frame.current, ending.signal);
      closeByKeyboard(frame.current, ending.signal);
    }
    return () => ending.abort();
  }, []);
  return (
    <div ref={frame} className="messages">
      <ToastContainer closeOnClick theme="colored" />
    </div>
  );
}
