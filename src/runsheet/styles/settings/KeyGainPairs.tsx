/*
 * Edits pairs of a key and a gain that the form stores as two separate lists, where the same index
 * means the same pair. The component is bound to the list of keys and finds the gains next to it
 * in the same row. Both lists are first brought to one length, and changing, adding or deleting
 * writes both back.
 */
import { useController } from 'react-hook-form';
import { IconButton } from '../../../ui/Button.tsx';
import { PlainInput } from '../../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../../ui/form/PlainValueInput.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import type { SettingProps } from './setting.ts';

type Keys = readonly (string | null)[] | null | undefined;
type Gains = readonly (number | null)[] | null | undefined;

/**
 * Gives a new list, as the form's own value must not be changed in place.
 */
const without = <Value,>(list: readonly Value[], index: number) => list.filter((_, place) => place !== index);

/** The keys of a run KPI and their gains, kept in two lists whose places belong together. */
export function KeyGainPairs({ form: { control }, name }: SettingProps) {
  // The gains are found by path: `rows.2.key` is cut to `rows.2`, which leads to `rows.2.gain`.
  // The name must therefore contain a dot.
  const row = name.slice(0, name.lastIndexOf('.'));
  const { field: keysField } = useController({ control, name });
  const { field: gainsField } = useController({ control, name: `${row}.gain` });
  const stored: Keys = keysField.value;
  const storedGains: Gains = gainsField.value;
  // The shorter list is filled up with null: two keys and one gain of 5 become two keys and the
  // gains 5 and null. The padding also matters to `with`, which throws for an index outside the
  // list.
  const length = Math.max(stored?.length ?? 0, storedGains?.length ?? 0);
  const keys = Array.from({ length }, (_, index) => stored?.[index] ?? null);
  const gains = Array.from({ length }, (_, index) => storedGains?.[index] ?? null);
  // Every edit passes through here with both lists, so neither can get longer than the other.
  const change = (nextKeys: Keys, nextGains: Gains) => {
    keysField.onChange(nextKeys);
    gainsField.onChange(nextGains);
  };
  return (
    <div className="flex flex-wrap items-center gap-1">
      {keys.map((key, index) => (
        <span key={index} className="flex items-center gap-1">
          <PlainInput
            className="w-28"
            aria-label="Key"
            value={key ?? ''}
            onChange={(text) => change(keys.with(index, text), gains)}
          />
          <PlainValueInput
            className="w-16"
            aria-label="Gain"
            value={gains[index]}
            onChange={(gain: number | null) => change(keys, gains.with(index, gain))}
          />
          <IconButton
            icon={Trash2}
            label="Delete Key/Gain pair"
            isBesideField
            onClick={() => change(without(keys, index), without(gains, index))}
          />
        </span>
      ))}
      <IconButton
        icon={Plus}
        label="Add Key/Gain pair"
        isBesideField
        onClick={() => change([...keys, ''], [...gains, null])}
      />
    </div>
  );
}
