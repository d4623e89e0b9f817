import { useState } from 'react';
import { isSameContent } from '../domain/isSameContent.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';

interface Question {
  text: string;
  button: string;
  act: () => void;
}

interface WholeSave<Version> {
  /** What the server had when the page opened; nothing for a new record. */
  known?: Version;
  /** What it has now. */
  read: () => Promise<Version | null | undefined>;
  /** "layout" */
  what: string;
}

/**
 * Saves a record that the server takes only whole, so that a save replaces what others have stored meanwhile: it asks
 * first. Draw `question`; `run` does any other work that must end before the next save, and `ask` any other question.
 */
export function useWholeSave<Version>({ known: first, read, what }: WholeSave<Version>) {
  const [known, setKnown] = useState(first);
  const [question, ask] = useState<Question>();
  const [isSaving, setSaving] = useState(false);

  /** Keeps the button from being pressed again; the write itself tells of a failure. */
  const run = (work: () => Promise<unknown>) => {
    setSaving(true);
    const end = () => setSaving(false);
    void work().then(end, end);
  };

  const save = (version: Version, write: () => Promise<unknown>) => {
    const store = async () => {
      await write();
      setKnown(version);
    };
    run(async () => {
      // Without an answer the save itself tells what is wrong.
      const newest = known && (await read().catch(() => undefined));
      // It may also be an earlier try of this page whose answer was lost.
      if (!newest || isSameContent(newest, known) || isSameContent(newest, version)) return store();
      ask({
        text: `Somebody else has changed this ${what} since you opened it. Saving yours takes those changes back.`,
        button: 'Save mine',
        act: () => run(store),
      });
    });
  };

  return {
    save,
    run,
    ask,
    isSaving,
    question: question && (
      <ModalConfirm
        open
        setOpen={() => ask(undefined)}
        confirmButtonLabel={question.button}
        onConfirm={() => {
          ask(undefined);
          question.act();
        }}
        whileTyping="wait"
      >
        {question.text}
      </ModalConfirm>
    ),
  };
}
