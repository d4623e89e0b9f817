/*
 * Draws one lap type of a race series as a row: its switch, a preview of its badge, and the fields
 * for name, display string and colour. The values live in the form under `lapTypes`, keyed by the
 * lap type, and the row watches its own part. The switch decides whether the fields can be edited
 * and whether their texts are required, so a toggle has to bring the error messages up to date as
 * well.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { defaultLapTypeIconMap } from '../../runs/lap-types/lap-type-config.ts';
import { cn } from '../../ui/cn.ts';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Toggle } from '../../ui/form/Toggle.tsx';
import { type RaceSeriesFormValues, switchedOn } from './race-series-form.ts';

/** Position, switch, badge, lap type, name, display string, colour: the head and every row. */
export const lapTypeColumns =
  'grid w-full grid-cols-[20px_40px_48px_96px_minmax(0,3fr)_minmax(80px,2fr)_88px] items-center gap-2 pr-1';

/**
 * `position` is the number shown to the user and counts from 1.
 */
type LapTypeConfigRowProps = { lapType: EnumLapType; position: number };

/** The room of the message below a field doesn't count where that is centred. */
const fieldCell = 'mt-1 -mb-1';

export function LapTypeConfigRow({ lapType, position }: LapTypeConfigRowProps) {
  const { control, setValue, getValues, clearErrors, trigger } = useFormContext<RaceSeriesFormValues>();
  // `as const` keeps the template's literal type, so the form can check the paths built from it,
  // such as `lapTypes.X.name` for a lap type X.
  const path = `lapTypes.${lapType}` as const;
  const row = useWatch({ control, name: path });
  const { enabled } = row;

  function toggle(isOn: boolean) {
    const shown = getValues(path);
    // Switching off changes nothing but the flag, so name, display string and colour are still
    // there when the row is switched on again. Switching on leaves it to `switchedOn` to make the
    // row's values from those shown.
    setValue(path, isOn ? switchedOn(lapType, shown) : { ...shown, enabled: false }, { shouldDirty: true });
    // Has to follow `setValue`, as the rules read the flag from the form. Switching on checks the
    // row at once; switching off removes messages about texts that are no longer required.
    if (isOn) void trigger(path);
    else clearErrors([`${path}.name`, `${path}.displayString`]);
  }
  // Asks the form for the flag instead of using `enabled` from the render, which is still the old
  // one when `toggle` triggers the check. A row that is off passes with empty texts; one that is
  // on refuses a text of mere blanks.
  const rules = {
    validate: (text: string) => !getValues(`${path}.enabled`) || text.trim() !== '' || 'Required',
  };

  // While the display string is blank, the badge falls back to the default one of the lap type, so
  // the preview is not left empty during typing.
  return (
    <div className={lapTypeColumns}>
      <span className="text-right text-2xs text-muted">{position}</span>
      <Toggle condensed label={`Use ${lapType}`} enabled={enabled} setEnabled={toggle} />
      <LapTypeIcon
        lapType={lapType}
        lapConfig={{ ...row, displayString: row.displayString.trim() || defaultLapTypeIconMap[lapType].displayString }}
        classNames={cn('justify-self-start', !enabled && 'opacity-40')}
      />
      <span className={cn('truncate', !enabled && 'text-muted')}>{lapType}</span>
      <div className={fieldCell}>
        <TextField
          control={control}
          name={`${path}.name`}
          rules={rules}
          disabled={!enabled}
          aria-label={`Name of ${lapType}`}
        />
        <FieldError name={`${path}.name`} />
      </div>
      <div className={fieldCell}>
        <TextField
          control={control}
          name={`${path}.displayString`}
          rules={rules}
          disabled={!enabled}
          aria-label={`Display string of ${lapType}`}
        />
        <FieldError name={`${path}.displayString`} />
      </div>
      <ColorPickerField
        control={control}
        name={`${path}.lapTypeColor`}
        disabled={!enabled}
        aria-label={`Color of ${lapType}`}
      />
    </div>
  );
}
