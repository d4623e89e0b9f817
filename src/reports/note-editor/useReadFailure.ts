import { useEffect } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';

/** Says once that a list could not be read which has no place of its own to say so. */
export function useReadFailure(hasFailed: boolean, text: string) {
  useEffect(() => {
    if (hasFailed) showErrorNotification(text);
  }, [hasFailed, text]);
}
