import { useState } from 'react';
import { createStore, type StoreApi } from 'zustand';

/** The comment that is being written. It stands outside the page, which would otherwise redraw with every letter. */
export type CommentDraft = StoreApi<string>;

export const useCommentDraft = (text = ''): CommentDraft => useState(() => createStore(() => text))[0];

export const isWritten = (text: string) => !!text.trim();
