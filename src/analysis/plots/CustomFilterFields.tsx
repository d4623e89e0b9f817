/*
 * Edits the filters stored in the settings of a single plot. `FieldRows` manages the
 * `customFilters` list and passes an index to the function below, which binds four fields to the
 * entry at that place. The number of widths in `columns` has to match those four fields. Values
 * stay in the form, so nothing here applies a filter.
 */
import type { Control } from 'react-hook-form';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { ConfigSection } from './ConfigSection.tsx';
import { FILTER_OPERATOR_LIST } from './custom-filter.ts';
import { FieldRows } from './FieldRows.tsx';
import { optionsOf } from './optionsOf.ts';
import { newPlotCustomFilter, type PlotTabConfig } from './plot-tab-config.ts';

/**
 * Left off the `enabled` checkbox on purpose: react-hook-form takes an unticked box as missing, so
 * a switched-off filter could not pass validation.
 */
const required = { required: true };
/**
 * Built once for the module, as the operators don't depend on the plot.
 */
const operators = optionsOf(FILTER_OPERATOR_LIST);

/** Conditions of this plot alone, after those of the page */
export const CustomFilterFields = ({ control }: { control: Control<PlotTabConfig> }) => (
  <ConfigSection title="Custom Filters:">
    <FieldRows
      control={control}
      name="customFilters"
      item="filter"
      add="Add Filter"
      newRow={newPlotCustomFilter}
      columns="5rem minmax(12rem, 1fr) 7.5rem 7.5rem"
    >
      {(index) => (
        <>
          <CheckboxField control={control} name={`customFilters.${index}.enabled`} label="Enabled" />
          <TextField
            control={control}
            name={`customFilters.${index}.filterName`}
            label="Filter Channel"
            rules={required}
          />
          <SelectFieldSingle
            control={control}
            name={`customFilters.${index}.operator`}
            label="Operator"
            options={operators}
            rules={required}
          />
          <NumberField control={control} name={`customFilters.${index}.filterInput`} label="Value" rules={required} />
        </>
      )}
    </FieldRows>
  </ConfigSection>
);
