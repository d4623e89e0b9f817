import { useEffect, useLayoutEffect, useReducer, useRef } from 'react';
import { useDraft } from '../../frame/useDraft.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ArrowUp } from '../../ui/icons.ts';
import { StyledTextAreaSmall } from '../../ui/StyledTextAreaSmall.tsx';

interface ChatComposerProps {
  threadId?: string;
  isBusy: boolean;
  /** Fails when the text was not taken. */
  submit: (text: string) => Promise<unknown>;
}

function goOnIn(field: HTMLElement | null) {
  const textarea = field?.querySelector('textarea');
  textarea?.focus();
  textarea?.setSelectionRange(textarea.value.length, textarea.value.length);
}

/** Where the next text of a chat is kept; without an id that of a new one. */
export const draftOf = (threadId = '') => `chat ${threadId}`;

/** What the person writes next. */
export function ChatComposer({ threadId, isBusy, submit }: ChatComposerProps) {
  const [text, setText] = useDraft(draftOf(threadId));
  const field = useRef<HTMLDivElement>(null);
  const isReady = !isBusy && !!text.trim();

  const [, redraw] = useReducer((times: number) => times + 1, 0);
  // Whoever opens a chat writes. What was typed on the way here has come since the first drawing.
  useLayoutEffect(() => {
    redraw();
    goOnIn(field.current);
  }, []);
  useEffect(() => {
    // "Retry" is gone as soon as it is pressed.
    if (isBusy && document.activeElement === document.body) goOnIn(field.current);
  }, [isBusy]);

  function send() {
    if (!isReady) return;
    setText('');
    // What has been written meanwhile stays.
    submit(text.trim()).catch(() => setText((now) => now || text));
    goOnIn(field.current);
  }
  return (
    <div ref={field} className="flex shrink-0 items-end gap-2 border-t border-line-soft p-3">
      <StyledTextAreaSmall
        aria-label="Message"
        placeholder="Message"
        // As high as its text, as far as that leaves room for the conversation. Older browsers go by its line breaks.
        rows={Math.min(8, text.split('\n').length)}
        className="h-auto text-base [&_textarea]:field-sizing-content [&_textarea]:max-h-40"
        value={text}
        onChange={({ target }) => setText(target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
          event.preventDefault();
          send();
        }}
      />
      <IconButton icon={ArrowUp} label="Send" disabled={!isReady} onClick={send} />
    </div>
  );
}
