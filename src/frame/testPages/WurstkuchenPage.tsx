/*
 * Shows a warning and a text field, whose content goes through useSessionStorage under the key
 * 'test'.
 */
import { useSessionStorage } from '../base/storage.ts';

export function WurstkuchenPage() {
  const [text, setText] = useSessionStorage('test', '');
  return (
    <>
      Fürchte dich vor dem Wurstkuchen!
      <input
        aria-label="Text"
        className="border border-line"
        value={text ?? ''}
        onChange={(event) => setText(event.target.value)}
      />
    </>
  );
}
