import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type Field, get, type UseFormReturn } from 'react-hook-form';
import { useLocation, useNavigate } from 'react-router';
import { whenPersonChanges } from '../../api/cacheOwner.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import type { IssueValues } from '../issue.ts';

/** A comment that was written before its issue was stored, on the way to the issue's own page. */
export interface CommentHandover {
  comment: string;
  /** Asks at once what is to become of it. */
  isAsked?: boolean;
}

/** Taken once: after a reload, nothing is written there any more. */
export function useCommentHandover(): CommentHandover {
  const { state, pathname } = useLocation();
  const navigate = useNavigate();
  const [handover] = useState<CommentHandover>(() => ({ comment: '', ...state }));
  const isGiven = !!state?.comment;
  useEffect(() => {
    if (isGiven) void navigate(pathname, { replace: true });
  }, [isGiven, navigate, pathname]);
  return handover;
}

interface StoredForm {
  id: string;
  /** What was stored. */
  sent: IssueValues;
  /** One may go on typing until the page of the issue has taken its place. */
  valuesNow: () => IssueValues;
}
let stored: StoredForm | undefined;
const forget = () => {
  stored = undefined;
};
whenPersonChanges(forget);

/** The form of a new issue gives way to the page of the stored one. */
export const handOverForm = (form: StoredForm) => {
  stored = form;
};

/** What was typed while the issue was being stored goes on in its own form, where it isn't saved yet. */
export function useTypedMeanwhile(id: string, form: RefObject<UseFormReturn<IssueValues> | null>) {
  const names = useRef<(keyof IssueValues)[]>([]);
  // Before the next key.
  useLayoutEffect(() => {
    const { current } = form;
    if (!stored || !current) return;
    const { id: storedID, sent, valuesNow } = stored;
    forget();
    // Whoever has opened another issue instead has left it.
    if (storedID !== id) return;
    const { changes } = mergeRecord({ opened: sent, edited: valuesNow() });
    names.current = Object.keys(changes) as (keyof IssueValues)[];
    for (const name of names.current) current.setValue(name, changes[name]);
    const [name, another] = names.current;
    // `setFocus` waits for a moment, in which a letter would be lost.
    if (name && !another) (get(current.control._fields, name) as Field | undefined)?._f.ref.focus?.();
  }, [id, form]);
  // Only now the form tells changes from what it began with.
  useEffect(() => {
    const { current } = form;
    for (const name of names.current) current?.setValue(name, current.getValues(name), { shouldDirty: true });
    names.current = [];
  }, [form]);
}
