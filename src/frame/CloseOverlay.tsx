/*
 * Answers the desktop window's request to close. A request leads to the question about unsaved
 * changes or straight to saving, and a finished save approves the closing. A failed one offers
 * another attempt, closing regardless, or going back.
 */
import { useCallback, useEffect, useState } from 'react';
import { saveCache } from '../api/persistence.ts';
import { Button } from '../ui/Button.tsx';
import { keepOpenForms } from '../ui/form/waitingForms.ts';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { isPageHidden } from './away.ts';
import { logger } from './base/log.ts';
import { shellBridge } from './base/settings.ts';
import { LeaveConfirm } from './LeaveQuestion.tsx';

/** The desktop window waits with closing until everything is stored on this machine, and asks first about a half-typed form. */
export function CloseOverlay() {
  const [state, setState] = useState<'open' | 'asking' | 'saving' | 'failed'>('open');
  // After approval the state remains 'saving', so the waiting text stays until the window is gone.
  // The empty dependencies keep this function the same, and so the listener below is registered
  // only once.
  const close = useCallback(async () => {
    setState('saving');
    // A hidden page gets no question, so its forms have to be kept before the closing is approved.
    if (isPageHidden()) keepOpenForms();
    try {
      await saveCache();
      shellBridge?.approveClose();
    } catch (error) {
      logger.error('Saving before the window closes failed:', error);
      setState('failed');
    }
  }, []);
  useEffect(
    () => shellBridge?.onCloseRequest(() => (losesUnsavedChanges() && !isPageHidden() ? setState('asking') : close())),
    [close],
  );

  function stay() {
    // The shell gets its answer here too: a request ends in either approveClose or cancelClose.
    shellBridge?.cancelClose();
    setState('open');
  }

  if (state === 'open') return null;
  if (state === 'asking') return <LeaveConfirm onLeave={close} onStay={stay} leave="Yes, close the window" />;
  return (
    <div
      role="alert"
      className="fixed inset-0 z-200 grid place-content-center justify-items-center gap-4 bg-white text-xl text-black"
    >
      {state === 'saving' ? (
        'Saving data - Please wait...'
      ) : (
        <>
          The data on this machine could not be saved.
          <div className="flex gap-2">
            <Button primary onClick={close}>
              Try Again
            </Button>
            <Button destructive onClick={() => shellBridge?.approveClose()}>
              Close Without Saving
            </Button>
            <Button onClick={stay}>Back</Button>
          </div>
        </>
      )}
    </div>
  );
}
