/*
 * Renders the run sheet part of the profile form: style choices, the car update method and a set
 * of checkboxes. The fields are bound by name alone, so the component has to stand inside the
 * profile form. Values travel with that form's save.
 */
import { EnumMeCarUpdateMethod } from '../api/generated/enumerations/EnumMeCarUpdateMethod.ts';
import { useGetRunSheetStyleListQuery } from '../api/generated/operations/GetRunSheetStyleList.ts';
import { runsheetStylesPaths } from '../frame/base/paths.ts';
import { PageLink } from '../frame/PageLink.tsx';
import { RecordOptions } from '../records/RecordOptions.tsx';
import { choosesRunSheetStyle } from '../runsheet/card/usePersonRunSheetStyle.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';

/**
 * The first entry is a dotted path into the form's values, so it must match the nesting of the
 * person's record.
 */
const switches = [
  ['viewConfig.showRunSheetsAsTabs', 'Show runsheets as tabs'],
  ['behaviour.carryOverJobList', 'Carry over job list template to next run'],
  ['behaviour.showMyJobsOnRunSheetDefault', 'Show only my jobs selected as default in runsheet'],
  ['behaviour.showMyIssuesOnRunSheetDefault', 'Show only my issues selected as default in runsheet'],
];

/**
 * An option without a `value` submits its text, so the enum's key is what gets saved. The blank
 * option gives an empty text, which `profileUpdate` turns into `null`. `StyleFields` is a
 * component of its own so that its query runs only where styles can be chosen.
 */
export const RunSheetPreferences = () => (
  <>
    {choosesRunSheetStyle() && <StyleFields />}
    <InputFormField
      as="select"
      name="carUpdateMethod"
      label="Car Setup Update Method"
      toolTip="Use / not use forward propagation to update car setups"
    >
      <option value=""> </option>
      {Object.keys(EnumMeCarUpdateMethod).map((method) => (
        <option key={method}>{method}</option>
      ))}
    </InputFormField>
    {switches.map(([name, label]) => (
      <InputFormField key={name} as="checkbox" name={name} label={label} />
    ))}
  </>
);

function StyleFields() {
  // Stays `undefined` until the list has arrived. The hint below compares the length with 0, so it
  // appears for an empty list but not while loading.
  const styles = useGetRunSheetStyleListQuery().data?.runSheetStyles?.items;
  // One element serves both selects, as React elements are immutable and can be rendered in
  // several places.
  const options = <RecordOptions records={styles} />;
  return (
    <>
      {styles?.length === 0 && (
        <p className="text-muted">
          There are no run sheet styles yet. They are made in{' '}
          <PageLink isMarked to={runsheetStylesPaths.getIndexPath()}>
            Run Sheet Layouts
          </PageLink>
          .
        </p>
      )}
      <InputFormField as="select" name="defaultRunSheetStyleID" label="Default Run Sheet Style">
        {options}
      </InputFormField>
      <InputFormField
        as="select"
        name="defaultRunSheetCompareStyleID"
        label="Run Compare Run Sheet Style"
        toolTip="Run sheet style to use for extra run sheet panel in the compare view"
      >
        {options}
      </InputFormField>
    </>
  );
}
