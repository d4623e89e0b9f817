/*
 * Ties the Markdown editor to the notes field of the surrounding form.
 */
import { useState } from 'react';
import { MarkdownEditor } from '../../ui/notes/MarkdownEditor.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';

/** What there is to say about a record. */
export function TrackingNotesEditor() {
  const { value, onChange, onBlur } = useStatefulField('notes');
  // The editor keeps getting the text of the first render; edits only flow out to the form.
  // Changes flagged as its own rewrite don't reach the field.
  const [first] = useState<string>(value ?? '');
  return (
    <div className="h-50 shrink-0">
      <MarkdownEditor
        markdown={first}
        onChange={(text, isOwnRewrite) => isOwnRewrite || onChange(text)}
        onBlur={() => onBlur()}
      />
    </div>
  );
}
