/*
 * Shows the names that the current form values would give to the first parts, and how many more
 * would follow. It watches the naming options in the form, so the table follows the typing, and
 * previewOf does the naming.
 */
import { useMemo } from 'react';
import { type Control, useWatch } from 'react-hook-form';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { generatedFields, type MultiPartFormValues, type MultiPartOptions, previewOf } from './parts-to-create.ts';

/**
 * Limits the names that are worked out, not just the rows: a range of millions must not slow down
 * typing.
 */
const SHOWN = 20;
/**
 * Headers and cells both go through this one array, which keeps each name under its title.
 */
const columns = Object.values(generatedFields);

/** How the first parts will be called. */
export function PartsToCreatePreview({ control }: { control: Control<MultiPartFormValues> }) {
  const options = useWatch({ control, name: 'multiPartCreateFieldsOptions' }) as MultiPartOptions;
  // With 50 nameable parts this gives 20 names and a rest of 30.
  const { parts, more } = useMemo(() => previewOf(options, SHOWN), [options]);
  return (
    <section aria-labelledby="parts-to-create" className="flex min-w-0 flex-col gap-2">
      <h2 id="parts-to-create" className="font-semibold text-strong">
        Preview of parts to be created:
      </h2>
      {parts.length ? (
        <GridStyledTable
          headerItems={columns.map(({ title }) => ({ label: title }))}
          rowItems={parts.map((names) => columns.map(({ member }) => ({ value: names[member] })))}
        />
      ) : (
        <WarningMessage level="yellow" isFullWidth isFixed>
          Use the name format to specifiy part references, numbers and manufacturer serial numbers to display a preview
          here
        </WarningMessage>
      )}
      {more > 0 && <p className="text-muted">... {more} more parts</p>}
    </section>
  );
}
