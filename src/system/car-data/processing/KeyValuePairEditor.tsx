/*
 * Edits a record of texts that its owner holds. Only the pair being typed is state here: adding
 * and removing hand a new record to `onChange`, and the list changes once the owner passes it back
 * as `pairs`. An owner that gives `onTyped` also learns of a pair that isn't added yet.
 */
import { type ReactNode, useState } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { onEnter } from '../../forms/onEnter.ts';
import { useNotAdded } from '../../forms/useNotAdded.ts';

type KeyValuePairEditorProps = {
  pairs: Record<string, string>;
  onChange: (pairs: Record<string, string>) => void;
  /** Hears of the pair that is typed whole, but not added yet. */
  onTyped?: (pair: Record<string, string>) => void;
  /** What is said while there are none. */
  warning?: ReactNode;
};

const nothing = { key: '', value: '' };

export function KeyValuePairEditor({ pairs, onChange, onTyped, warning }: KeyValuePairEditorProps) {
  const [{ key, value }, setTyped] = useState(nothing);
  // Whoever hears of the pair takes it over by itself.
  const input = useNotAdded(onTyped ? !!key !== !!value : !!key || !!value);
  // Keys that are whole numbers come first, in ascending order, whenever they were added: `b`,
  // then `10`, then `2` are listed as `2`, `10`, `b`.
  const entries = Object.entries(pairs);
  // Both inputs report through here, so the owner hears of each change. Half a pair is reported as
  // `{}`, which takes back the one before: key `12` with value `7` gives `{ 12: '7' }`, and
  // emptying the value gives `{}`.
  const type = (typed: typeof nothing) => {
    setTyped(typed);
    onTyped?.(typed.key && typed.value ? { [typed.key]: typed.value } : {});
  };
  // Adding a key that is already there replaces its value, since the later member of the spread
  // wins. Clearing through `type` instead of `setTyped` also tells the owner that no pair is
  // waiting any more.
  const add = () => {
    if (!key || !value) return;
    onChange({ ...pairs, [key]: value });
    type(nothing);
  };
  return (
    <div className="flex flex-col gap-1">
      <span className="flex items-center gap-1">
        <StyledInputSmall
          ref={input}
          aria-label="Key in file name"
          placeholder="Key in file name"
          value={key}
          onChange={({ currentTarget }) => type({ key: currentTarget.value, value })}
          onKeyDown={onEnter(add)}
        />
        <StyledInputSmall
          aria-label="Contestant number"
          placeholder="Contestant number"
          value={value}
          onChange={({ currentTarget }) => type({ key, value: currentTarget.value })}
          onKeyDown={onEnter(add)}
        />
        <Button condensed onClick={add}>
          Add
        </Button>
      </span>
      <ul className="flex flex-wrap gap-1">
        {entries.map(([key, value]) => (
          <li key={key} className="flex items-center gap-1 rounded-sm border border-line bg-surface py-0.5 pl-2">
            <span className="text-left wrap-anywhere">
              <b className="block text-xs">{key}</b>
              {String(value)}
            </span>
            <IconButton
              icon={Trash2}
              label={`Remove ${key}`}
              className="enabled:hover:text-error"
              onClick={() => onChange(Object.fromEntries(entries.filter(([other]) => other !== key)))}
            />
          </li>
        ))}
      </ul>
      {!entries.length && warning}
    </div>
  );
}
