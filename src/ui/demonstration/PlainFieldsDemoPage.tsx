/*
 * Lays out the same set of plain controls for each combination of status, size and spacing. Size,
 * spacing and loading go to the form around the controls, while the status goes to the controls
 * themselves. The page makes one random generator and passes it down; each set draws its starting
 * values from it once and then keeps its own state. The button at the top sets the loading state
 * of all the forms together.
 */
import { useState } from 'react';
import { Button } from '../Button.tsx';
import { colorPickerColorOptions } from '../colorPickerColorOptions.ts';
import { CustomForm } from '../form/CustomForm.tsx';
import { PlainButton } from '../form/PlainButton.tsx';
import { PlainCheckbox } from '../form/PlainCheckbox.tsx';
import { PlainColorPicker } from '../form/PlainColorPicker.tsx';
import { PlainCustomSelect } from '../form/PlainCustomSelect.tsx';
import { PlainInput } from '../form/PlainInput.tsx';
import type { PlainSize, PlainSpacing, PlainStatus } from '../form/plainBaseClasses.ts';
import { pickOne, plainOptions, seededRandom, twoWords } from './demonstrationData.ts';

/**
 * Three statuses by two sizes by three spacings make 18 forms. Another status adds six.
 */
const statuses: PlainStatus[] = ['normal', 'error', 'warning'];
const sizes: PlainSize[] = ['normal', 'sm'];
/**
 * The spacings are the columns of a row, and the grid class is fixed at three: a fourth would wrap
 * onto a line of its own.
 */
const spacings: PlainSpacing[] = ['loose', 'normal', 'tight'];

/** Every plain control in every status, size and spacing. */
export function PlainFieldsDemoPage() {
  const [isLoading, setIsLoading] = useState(false);
  // Made in the initialiser so that the generator survives a new render. Made in the body, it
  // would start anew each time the button is pressed.
  const [random] = useState(() => seededRandom(1));
  return (
    <div className="flex flex-col gap-4">
      <Button className="self-start" onClick={() => setIsLoading(!isLoading)}>
        Toggle Disabled
      </Button>
      {statuses.map((status) =>
        sizes.map((size) => (
          <div key={status + size} className="grid grid-cols-3 gap-6 border-t border-line-soft pt-2">
            {spacings.map((spacing) => (
              <CustomForm
                key={spacing}
                size={size}
                spacing={spacing}
                loading={isLoading}
                aria-label={`${status}, ${size}, ${spacing}`}
                onSubmit={(event) => event.preventDefault()}
              >
                <div className="mb-2 text-2xs text-muted">
                  {status}, {size}, {spacing}
                </div>
                <Controls status={status} random={random} />
              </CustomForm>
            ))}
          </div>
        )),
      )}
    </div>
  );
}

/**
 * The draws happen in state initialisers, so pressing the button above does not change the
 * examples. Their order counts, since all sets share one generator: a further draw here gives
 * other values to those after it.
 */
function Controls({ status, random }: { status: PlainStatus; random: () => number }) {
  const [text] = useState(() => twoWords(random));
  const [isTicked, setIsTicked] = useState(true);
  const [one, setOne] = useState<string>(() => pickOne(random, plainOptions).value);
  const [many, setMany] = useState(() => [pickOne(random, plainOptions).value]);
  // The colours come in nested lists; flat() removes one level, so that the pick is a colour and
  // not a list of them.
  const [color, setColor] = useState<string | null>(() => pickOne(random, colorPickerColorOptions.flat()));
  const common = { status, label: 'Example' };
  // As const keeps select at the literal "single", which a plain object would widen to string.
  // Both single selects show the same value, with and without a search.
  const single = { ...common, select: 'single', options: plainOptions, value: one } as const;
  // The state holds a string and can't take null, so a select that reports null falls back to
  // "test".
  const pick = (value: string | null) => setOne(value ?? 'test');
  return (
    <div className="grid grid-cols-2 items-end gap-2">
      <PlainInput {...common} value={text} />
      <PlainCheckbox {...common} value={isTicked} onChange={setIsTicked} />
      <PlainCustomSelect {...single} onChange={pick} />
      <PlainCustomSelect {...single} onChange={pick} enableSearch />
      <PlainCustomSelect {...common} select="multiple" options={plainOptions} value={many} onChange={setMany} />
      <PlainColorPicker {...common} value={color} onChange={setColor} />
      <PlainButton {...common} type="button" variant="primary">
        Button
      </PlainButton>
      <PlainButton {...common} type="button">
        Button
      </PlainButton>
    </div>
  );
}
