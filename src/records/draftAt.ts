import { forgetDraft, keepDraft } from '../api/edits/edits.ts';
import type { Kind } from '../api/edits/kinds.ts';
import type { Path } from '../api/edits/record-path.ts';
import type { FieldValueProps } from '../ui/live-field/useFieldEdit.ts';

/** What keeps the text of a field while it is being written, for the place in a record that the field is for. */
export const draftAt =
  (kind: Kind, id: string, path: Path, view?: string): NonNullable<FieldValueProps['keepDraft']> =>
  (typed, typing) =>
    typed === undefined ? forgetDraft(kind, id, path) : keepDraft(kind, id, path, typed, { ...typing, view });
