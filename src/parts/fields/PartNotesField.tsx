import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { lazily } from '../../ui/lazily.tsx';

/** The editor is as large as the rest of a form together, so it comes after it. */
export const PartNotesField = lazily(
  () => import('./PartNotesEditor.tsx'),
  'PartNotesEditor',
  <div className="h-100 border border-line-soft">
    <LoadingIndicator />
  </div>,
);
