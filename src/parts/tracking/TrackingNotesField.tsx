/*
 * Loads the notes editor on demand; the placeholder has its height.
 */
import { lazily } from '../../ui/lazily.tsx';

export const TrackingNotesField = lazily(
  () => import('./TrackingNotesEditor.tsx'),
  'TrackingNotesEditor',
  <div className="h-50 border border-line-soft" />,
);
