/*
 * Keeps a sample text that one types and hands it, with the expression from the props, to
 * `useNamedGroups`, whose result decides what is shown. The sample is local state and doesn't
 * become part of the form.
 */
import { useState } from 'react';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { Hint } from '../../forms/Hint.tsx';
import { useNamedGroups } from './useNamedGroups.ts';

/** Shows what an expression takes out of a file name that one types. */
export function RegexTester({ expression }: { expression: string }) {
  const [text, setText] = useState('');
  // The text `slow` shows the error about time, a filled list its pairs, and an empty list the
  // message that nothing was found. Any other result shows nothing. The pairs `['NRun', '3']` and
  // `['Driver', 'AB']` are shown as `NRun: 3, Driver: AB`.
  const groups = useNamedGroups(expression, text);
  return (
    <div className="flex flex-col gap-1 text-xs">
      <span className="flex items-center gap-1 text-muted">
        Test your regular expression here:
        <Hint text="Copy & paste your data file name here to see if your reg expression provides the right output." />
      </span>
      <StyledInputSmall
        aria-label="Test text"
        placeholder="An input that should match your expression"
        value={text}
        onChange={({ currentTarget }) => setText(currentTarget.value)}
      />
      {groups === 'slow' && <span className="text-error">This expression takes too long.</span>}
      {Array.isArray(groups) &&
        (groups.length ? (
          <span className="wrap-anywhere">{groups.map(([name, found]) => `${name}: ${found}`).join(', ')}</span>
        ) : (
          <span className="text-error">
            The teststring and the regex did not match or did not contain named groups.
          </span>
        ))}
    </div>
  );
}
