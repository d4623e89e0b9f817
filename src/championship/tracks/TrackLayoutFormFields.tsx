/*
 * Renders the name, a grid of nine lap lengths and the number of sectors, bound by field name to
 * the form around. The grid comes from crossing the sources with the kinds of lap, so an entry
 * added to either list adds fields whose names the record must have. Warnings watch the form
 * themselves and show above the row of their source.
 */
import { Fragment } from 'react';
import { useWatch } from 'react-hook-form';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { UnitTypedFormField } from '../../ui/form/UnitTypedFormField.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/**
 * These elements are made once, when the module loads, but each reads the form in which it is
 * rendered. Only the full lap is watched, not the in and out laps.
 */
const sources = [
  { source: 'Official', warning: <LengthWarning name="lapLengthOfficial" subject="official" end="." /> },
  { source: 'Car Data', warning: <LengthWarning name="lapLengthCarData" subject="car data" /> },
  { source: 'Roulette' },
];
const laps = [
  { label: 'Lap Length', field: 'lapLength' },
  { label: 'Lap Length IN', field: 'lapLengthInLap' },
  { label: 'Lap Length OUT', field: 'lapLengthOutLap' },
];

/** What a layout is called and how long its laps are, by who says so. */
export function TrackLayoutFormFields() {
  const unit = useMileageUnit();
  // Lengths can't be shown without a unit, so the whole group waits for it, name included.
  if (!unit) return null;
  return (
    <div className="flex w-192 max-w-full flex-col gap-2">
      <InputFormField name="name" label="Name" required />
      {sources.map(({ source, warning }) => (
        <Fragment key={source}>
          {warning}
          <div className="grid grid-cols-3 gap-4">
            {laps.map(({ label, field }) => {
              const text = `${label} (${source})`;
              // The field's name is put together from both lists: 'lapLengthInLap' and 'Car Data'
              // give 'lapLengthInLapCarData'.
              return (
                <div key={field}>
                  <div aria-hidden>
                    <FieldLabel>{text}</FieldLabel>
                  </div>
                  <UnitTypedFormField
                    name={field + source.replace(' ', '')}
                    aria-label={text}
                    typedUnit={{ type: 'LENGTH', unit }}
                    min={0}
                  />
                </div>
              );
            })}
          </div>
        </Fragment>
      ))}
      <InputFormField name="NSectorsTiming" label="Number of sectors" as="number" containerClassName="w-60" />
    </div>
  );
}

/** m */
const longest = 30_000;

/** It never keeps anybody from saving. */
function LengthWarning({ name, subject, end = '' }: { name: string; subject: string; end?: string }) {
  // 30000 gives no text yet, 30001 does, and 0 has a text of its own. An empty field is neither
  // above the limit nor equal to 0, so nothing is rendered.
  const metres = useWatch({ name });
  const text =
    metres > longest
      ? `The track ${subject} length entered is greater than 30km / 18mls`
      : metres === 0 && `Setting the track layout length to 0 will not help when calculating mileage${end}`;
  return text && <WarningMessage condensed="px-2 py-1" level="yellow" text={text} classNames="mx-0" />;
}
