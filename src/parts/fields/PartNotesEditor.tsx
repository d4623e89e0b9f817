/*
 * Connects the markdown editor to the notes field of a part's form. The form holds the text; local
 * state remembers the last text seen there and the last one typed here, which tells a change from
 * outside from the echo of typing. Only a change from outside raises the render key.
 */
import { useState } from 'react';
import { useController, useWatch } from 'react-hook-form';
import { MarkdownEditor } from '../../ui/notes/MarkdownEditor.tsx';
import { useImageUploadHandler } from '../../ui/upload/useImageUploadHandler.ts';
import type { PartControl } from './part-control.ts';

/** The notes of a part, with pictures that are stored with it. */
export function PartNotesEditor({ control }: { control: PartControl }) {
  const { field } = useController({ control, name: 'notes' });
  const text: string = field.value ?? '';
  const partID: string | undefined = useWatch({ control, name: '_id' });
  const { imageUploadHandler, uploadingImages } = useImageUploadHandler({ targetType: 'part', targetId: partID });

  // A text that wasn't typed here starts the editor afresh.
  const [{ shown, typed, count }, setEditor] = useState({ shown: text, typed: text, count: 0 });
  // Setting state while rendering ends here because shown then equals text. Typing 'ab' puts 'ab'
  // in both typed and the form, so the count stays; if the form is then reset to 'x', that differs
  // from typed and the count goes up by one.
  if (text !== shown) setEditor({ shown: text, typed: text, count: count + Number(text !== typed) });

  return (
    <div className="h-100 w-full">
      <MarkdownEditor
        markdown={text}
        renderKey={count}
        onChange={(markdown, isOwnRewrite) => {
          // A rewrite by the editor itself isn't an edit, so it must not change the form's value.
          if (isOwnRewrite) return;
          // Has to go along with the change of the field, or the typed text would come back
          // looking like one from outside.
          setEditor((editor) => ({ ...editor, typed: markdown }));
          field.onChange(markdown);
        }}
        onBlur={() => field.onBlur()}
        imageUploadHandler={imageUploadHandler}
        uploadingImages={uploadingImages}
      />
    </div>
  );
}
