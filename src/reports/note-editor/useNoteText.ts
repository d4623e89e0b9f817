import { useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import {
  changeValue,
  discardValue,
  forgetDraft,
  keepDraft,
  keepValue,
  saveValue,
  useOpenValue,
} from '../../api/edits/edits.ts';
import type { Path } from '../../api/edits/record-path.ts';
import { modeOf } from '../../api/edits/report-texts.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { usePendingEdit } from '../../ui/live-field/pendingEdits.ts';
import { isSameNote, type NoteContent } from './note-content.ts';
import { useRemoteEditableState } from './useRemoteEditableState.ts';

interface NotePlace {
  kind: 'UpdateReportNoteMutation' | 'UpdateDebriefMutation';
  id: string;
  path: Path;
  /** As the record around it shows it. */
  remote: NoteContent;
}

/** Milliseconds in which nobody reads a text, changes it and leaves the field. */
const AT_ONCE = 3000;

/** The editor writes a blank at the end of a line as "&#x20;". */
const wordsOf = (text: string) =>
  text
    .replace(/&#?\w+;/g, ' ')
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean);

/** Whoever has written on from a text has most of its words. */
function isBuiltOn(next: string, before: string) {
  const words = new Set(wordsOf(next));
  return wordsOf(before).every((word) => words.has(word));
}

/**
 * The text of a note or debrief, which saves itself when it is left: by another field, by another page, or since the window
 * closes. What can't be saved, or would replace a colleague's text, waits for its author.
 */
export function useNoteText({ kind, id, path, remote }: NotePlace) {
  const open = useOpenValue(kind, id, path.join('.'));
  const { refusal, value: refusedText } = open ?? {};
  const refused = useMemo(
    () => (refusal ? { value: { text: `${refusedText ?? ''}`, mode: remote.mode }, reason: refusal } : undefined),
    [refusal, refusedText, remote.mode],
  );
  const saved = useRef({ text: '', at: Number.NEGATIVE_INFINITY });
  const { latest, hasEdit, markSent, setValue, resolveConflict, ...state } = useRemoteEditableState(remote, {
    isEqual: isSameNote,
    refused,
    isLostIn: ({ text }) => performance.now() - saved.current.at < AT_ONCE && !isBuiltOn(text, saved.current.text),
  });

  const send = useCallback(() => {
    const { text } = latest.current.value;
    saved.current = { text, at: performance.now() };
    markSent();
    // A refusal comes back as a conflict, and stands in the list of what isn't saved.
    saveValue(kind, id, path, text).catch(() => {});
  }, [kind, id, path, latest, markSent]);

  /** Saves what was changed, unless its author has a question to answer first. */
  const save = useCallback(() => {
    if (!latest.current.conflict && hasEdit()) send();
  }, [latest, hasEdit, send]);

  const leave = useEffectEvent(() => {
    const { conflict, refused, value } = latest.current;
    if (!conflict) save();
    else if (!refused || refused.value.text !== value.text)
      keepValue(
        kind,
        id,
        path,
        value.text,
        conflict.reason ?? 'Somebody else has changed this text while you were writing.',
      );
  });
  usePendingEdit(hasEdit() || !!state.conflict, () => leave(), {
    // A colleague's text that came meanwhile is not replaced unasked.
    keep: () => keepDraft(kind, id, path, latest.current.value.text, {}, latest.current.conflict && []),
    forget: () => forgetDraft(kind, id, path),
  });
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
      leave();
    };
  }, []);

  const replace = (content: NoteContent) => {
    setValue(content);
    if (!latest.current.conflict) send();
  };
  return {
    ...state,
    setContent: setValue,
    save,
    /** Shows and saves a content that was chosen as a whole. */
    replace,
    /** For what comes into the text from elsewhere, also when its page has been left. */
    change(change: (text: string) => string) {
      const changed = (text: string) => {
        if (modeOf(text) !== 'table') return change(text);
        showErrorNotification('A file came too late: its note is a table now.');
        return text;
      };
      const { mode, text } = latest.current.value;
      if (isOpen.current) replace({ mode, text: changed(text) });
      else
        changeValue(kind, id, path, (text) => changed(text ?? '')).catch((error) =>
          logger.error('A file did not get into its note', error),
        );
    },
    resolve(choice: 'mine' | 'theirs') {
      resolveConflict(choice);
      if (choice === 'mine') send();
      else discardValue(kind, id, path);
    },
  };
}

export type NoteText = ReturnType<typeof useNoteText>;
