/*
 * Tells somebody that only part of their selection was taken, and how much.
 */
import { showErrorNotification } from '../../frame/base/notifications.tsx';

export const showSelectionLimit = (limit: number) =>
  showErrorNotification(
    `A maximum of ${limit} items can be selected. The first ${limit} items from your selection have been taken.`,
  );
