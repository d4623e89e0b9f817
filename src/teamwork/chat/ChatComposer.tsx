import { useEffect, useRef } from 'react';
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

const goOnIn = (field: HTMLElement | null) => field?.querySelector('textarea')?.focus();

/** What the person writes next. */
export function ChatComposer({ threadId = '', isBusy, submit }: ChatComposerProps) {
  const [text, setText] = useDraft(`chat ${threadId}`);
  const field = useRef<HTMLDivElement>(null);
  const isReady = !isBusy && !!text.trim();

  // Whoever opens a chat writes.
  useEffect(() => goOnIn(field.current), []);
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
