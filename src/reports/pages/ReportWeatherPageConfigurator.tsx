/*
 * Renders the settings of the weather page: whether it is on, the split by days, and which weather
 * records go in. The query is bound to the event's id, its records become select options, and the
 * ids chosen there are stored as onlyWeatherIds.
 */
import { useMemo } from 'react';
import { useGetWeatherForWeatherPageWeatherSelectorQuery } from '../../api/generated/operations/GetWeatherForWeatherPageWeatherSelector.ts';
import type { GetWeatherForWeatherPageWeatherSelectorQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * The label joins the parts that are there, so a missing one leaves no stray dash: source 'A' and
 * time 'T' without a type give 'A - T'. If all three are missing the label is empty, but the
 * record stays in the list under its id.
 */
const optionsOf = ({ weatherAll }: GetWeatherForWeatherPageWeatherSelectorQuery) =>
  present(weatherAll?.items).map(({ _id, source, type, time }) => ({
    label: [source, type, time].filter(Boolean).join(' - '),
    value: _id,
  }));
/**
 * Shared between renders, so the options keep their identity while there is no data.
 */
const noOptions: ReturnType<typeof optionsOf> = [];

export function ReportWeatherPageConfigurator({ event, reportConfig, onChange }: ReportPageProps) {
  // An absent onlyWeatherIds and an empty one look the same in the select.
  const { active, onlyWeatherIds, splitDataByDays } = reportConfig.pageConfigs.weather;
  const variables = useMemo(() => ({ eventIDs: [event._id] }), [event._id]);
  const { data: options = noOptions, isPending } = useGetWeatherForWeatherPageWeatherSelectorQuery(variables, {
    select: optionsOf,
  });
  const change = (fields: Partial<typeof reportConfig.pageConfigs.weather>) =>
    onChange(withPage(reportConfig, 'weather', fields));
  return (
    <SettingsRow>
      <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
      <StyledCheckBox
        label="Split data by days"
        checked={splitDataByDays}
        onChange={() => change({ splitDataByDays: !splitDataByDays })}
      />
      <PlainCustomSelect
        select="multiple"
        multipleBadgesLayout="multi-line"
        label="Select weather to include in report (Empty = All)"
        className="min-w-64 flex-1"
        options={options}
        value={onlyWeatherIds ?? []}
        onChange={(ids) => change({ onlyWeatherIds: ids })}
        loading={isPending}
        emptyMessage="No weather in this event"
      />
    </SettingsRow>
  );
}
