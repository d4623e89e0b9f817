/*
 * Shows the editor's picture state as a form and publishes back to the editor: a submit sends the
 * fields to `saveImage$`, and closing goes through `closeImageDialog$`. The inputs hold their own
 * values and get only defaults from `initial`, which an effect copies from the state. The form's
 * key is made from `initial`, so other defaults build new inputs.
 */
import { Dialog } from '@base-ui/react/dialog';
import {
  closeImageDialog$,
  imageDialogState$,
  imageUploadState$,
  saveImage$,
  useCellValues,
  usePublisher,
} from '@mdxeditor/editor';
import { type FormEvent, useEffect, useState } from 'react';
import { Button } from '../Button.tsx';
import { Modal } from '../dialog/Modal.tsx';
import { LabelledField, StyledInput } from '../stateful-form/StyledInput.tsx';
import { shownPictures } from './noteFiles.ts';
import { refuseUnshown } from './refuseFiles.ts';

/** Adds a picture to a note, or changes one; the editor's picture feature opens it. */
export function ImageDialog() {
  const [state, uploadState] = useCellValues(imageDialogState$, imageUploadState$);
  const save = usePublisher(saveImage$);
  const close = usePublisher(closeImageDialog$);
  const isOpen = state.type !== 'inactive';
  // The dialog keeps its fields while it fades out.
  const [initial, setInitial] = useState<{ src?: string; altText?: string; title?: string }>({});
  useEffect(() => {
    // From {} to { src: 'a.png' } the form's key changes too, and the new inputs start with that
    // address. Inactive leaves `initial` alone, and adding a picture resets it to {}.
    if (state.type !== 'inactive') setInitial(state.type === 'editing' ? state.initialValues : {});
  }, [state]);

  const submit = (event: FormEvent<HTMLFormElement>) => {
    // Else the browser would send the form itself and leave the page.
    event.preventDefault();
    const form = event.currentTarget;
    // `name` must match an input of the form: for another, `namedItem` gives null and the read
    // throws.
    const text = (name: string) => (form.elements.namedItem(name) as HTMLInputElement).value;
    const { files } = form.elements.namedItem('file') as HTMLInputElement;
    // With no file chosen `files` is an empty list, not null, and goes along with the address.
    save({ file: files as FileList, src: text('src'), altText: text('altText'), title: text('title') });
  };

  return (
    <Modal open={isOpen} onClose={() => close()} testid="image-dialog" showCloseButton countsTyping>
      <form key={JSON.stringify(initial)} onSubmit={submit} className="flex flex-col gap-3">
        <Dialog.Title className="text-md font-semibold text-strong">Upload an image</Dialog.Title>
        <LabelledField id="note-image-file" label="Upload an image from your device:">
          <input
            id="note-image-file"
            name="file"
            type="file"
            accept={shownPictures.join()}
            onChange={({ currentTarget }) => {
              // `accept` is only a hint to the file chooser, so the choice is checked here. If
              // nothing of it is left, the input is emptied and a later submit doesn't send the
              // refused file.
              if (!refuseUnshown([...(currentTarget.files ?? [])]).length) currentTarget.value = '';
            }}
            className="w-full text-muted file:mr-2 file:h-7 file:rounded-sm file:border file:border-line file:bg-surface file:px-3 file:font-medium file:text-text"
          />
        </LabelledField>
        <StyledInput
          name="src"
          label="Or add an image from a URL:"
          type="url"
          placeholder="https://example.com/image.png"
          defaultValue={initial.src}
        />
        <StyledInput
          name="altText"
          label="Alt text:"
          placeholder="Description of the image"
          defaultValue={initial.altText}
        />
        <StyledInput name="title" label="Title:" placeholder="Image title" defaultValue={initial.title} />
        <div className="flex gap-2 pt-1">
          <Button type="submit" primary testId="save-btn" isLoading={uploadState === 'uploading'}>
            Save
          </Button>
          <Button testId="cancel-btn" onClick={() => close()}>
            Cancel
          </Button>
        </div>
      </form>
    </Modal>
  );
}
