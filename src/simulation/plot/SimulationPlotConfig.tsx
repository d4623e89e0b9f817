/*
 * Edits the configuration of a simulation plot in a form and passes each real change on to the
 * surrounding dialog. The form starts from the given configuration, or from a default one if that
 * is empty, and from then on holds the values itself. Changes flow one way: the form's watcher
 * hands over a copy, missing numbers are filled in from the last configuration, and the result is
 * passed on if it differs. The channel fields choose from the person's channel keys or from
 * channels found in a simulation result, depending on the layout and the time base.
 */
import { isEmptyObject, isEqual } from 'es-toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import { type Control, useForm, useWatch } from 'react-hook-form';
import { AxesFields } from '../../analysis/plots/AxesFields.tsx';
import { ChannelSearch } from '../../analysis/plots/ChannelSearch.tsx';
import { ConfigSection } from '../../analysis/plots/ConfigSection.tsx';
import { ConstantLineFields } from '../../analysis/plots/ConstantLineFields.tsx';
import { CustomFilterFields } from '../../analysis/plots/CustomFilterFields.tsx';
import { FieldRows } from '../../analysis/plots/FieldRows.tsx';
import { ScopeFields, ShownFields } from '../../analysis/plots/GeneralFields.tsx';
import { newPlotYChannel, type PlotTabConfig } from '../../analysis/plots/plot-tab-config.ts';
import { useChannelKeyTree } from '../../analysis/plots/useChannelKeyTree.ts';
import { XChannelFields } from '../../analysis/plots/XChannelFields.tsx';
import { YChannelFields } from '../../analysis/plots/YChannelFields.tsx';
import type { PlotChannel } from '../../domain/plot/plot-config.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { Button } from '../../ui/Button.tsx';
import { CustomFormContext } from '../../ui/form/CustomFormContext.ts';
import { Search } from '../../ui/icons.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import { SimChannelSearchModal } from './SimChannelSearchModal.tsx';

const look = { size: 'sm', spacing: 'tight' } as const;

/**
 * Used by identity as well as by value: the component recognises a new plot by its start being
 * this very object, so a copy in its place would go unnoticed.
 */
const newConfig: PlotTabConfig = {
  dataScope: null,
  xAxisType: 'TIME',
  timeBase: 'Lap',
  xChannel: { name: 'pleaseSet', gain: 1, offset: 0, decimals: 2 },
  yChannel: [],
  customFilters: [],
  constantLines: [],
  xScale: { method: 'FULL', min: 0, max: 0 },
  yScale: { method: 'FULL', min: 0, max: 0 },
};

/**
 * A function, so that each added row gets an object of its own. The name and mode stand last
 * because they override those of the general new channel.
 */
const newYChannel = () => ({ ...newPlotYChannel(), name: 'Set', mode: 'lines+markers' as const });

/** An emptied gain or offset says so in its field, and the last one stays. */
const withNumbers = <Channel extends PlotChannel>(next: Channel, last: PlotChannel | undefined): Channel => ({
  ...next,
  gain: next.gain ?? last?.gain ?? 1,
  offset: next.offset ?? last?.offset ?? 0,
});

/** The settings of a simulation plot. The dialog around it writes them. */
export function SimulationPlotConfig({ config, setConfig }: PanelSettingsProps<PlotTabConfig>) {
  // Fixed at the first render. The configuration that comes back after each change doesn't reset
  // the form, so typing isn't disturbed.
  const [start] = useState(() => (isEmptyObject(config) ? newConfig : config));
  const { control, watch } = useForm({ defaultValues: start, mode: 'onBlur' });
  // An effect event sees the configuration of the latest render, though the effect that subscribes
  // doesn't list it and so needn't subscribe anew after each change.
  const change = useEffectEvent((values: PlotTabConfig) => {
    const { xChannel, yChannel = [] } = values;
    // Matched by id, not by position, since removing a row shifts those after it. If a gain of 2.5
    // is emptied to null, 2.5 is passed on; a new channel without a predecessor gets 1. A typed 0
    // stays 0.
    const lastOf = (id: string) => config.yChannel?.find((one) => one.id === id);
    const next = {
      ...values,
      xChannel: withNumbers(xChannel, config.xChannel),
      yChannel: yChannel.map((channel) => withNumbers(channel, lastOf(channel.id))),
    };
    // Compares by content, since the object is a new one each time. An emptied number that was
    // filled in again therefore causes no write.
    if (!isEqual(next, config)) setConfig(next);
  });
  useEffect(() => {
    // The watcher reports changes alone, so a new plot's defaults are passed on here, even if
    // nobody touches a field.
    if (start === newConfig) change(newConfig);
    // The clone shares nothing with the form, so later typing can't alter a configuration that was
    // already handed over.
    const { unsubscribe } = watch((values) => change(structuredClone(values) as PlotTabConfig));
    return unsubscribe;
  }, [start, watch]);

  return (
    <CustomFormContext value={look}>
      <ConfigSection title="Scope:">
        <ScopeFields control={control} />
      </ConfigSection>
      <ConfigSection title="General Options:">
        <ShownFields control={control} />
      </ConfigSection>
      <ChannelFields control={control} />
      <AxesFields control={control} />
      <ConstantLineFields control={control} />
      <CustomFilterFields control={control} />
    </CustomFormContext>
  );
}

/**
 * The one simulation channel on offer until a result has been chosen in the search.
 */
const vCar: TreeEntry[] = [{ label: 'vCar', value: 'vCar' }];

function ChannelFields({ control }: { control: Control<PlotTabConfig> }) {
  const isSimulation = useFlexLayoutContext((layout) => layout.intendedFor) === 'SIMULATION';
  // Either is enough: a plot with the time base Sim, or any plot in a layout meant for simulation,
  // whatever its time base.
  const isOfSims = useWatch({ control, name: 'timeBase' }) === 'Sim' || isSimulation;
  // Kept in this component and not in the configuration, so the found channels are gone when the
  // settings close. Channels already chosen stay in the form.
  const [simChannels, setSimChannels] = useState(vCar);
  const [keys, setKeys] = useChannelKeyTree();
  const channels = isOfSims ? simChannels : keys;
  return (
    <ConfigSection title="Channel Configuration:">
      {isOfSims ? (
        <SimChannelSearch control={control} onFound={setSimChannels} />
      ) : (
        <ChannelSearch channels={keys} setChannels={setKeys} />
      )}
      <XChannelFields control={control} channels={channels} />
      <FieldRows
        control={control}
        name="yChannel"
        item="y channel"
        add="Add Y Channel"
        newRow={newYChannel}
        columns="minmax(12rem, 2fr) minmax(7rem, 1fr) repeat(3, 5rem) repeat(3, 7.5rem)"
      >
        {(index) => <YChannelFields control={control} channels={channels} index={index} />}
      </FieldRows>
    </ConfigSection>
  );
}

type SearchProps = { control: Control<PlotTabConfig>; onFound: (channels: TreeEntry[]) => void };

function SimChannelSearch({ control, onFound }: SearchProps) {
  const simType = useWatch({ control, name: 'dataScope' });
  const [isOpen, setOpen] = useState(false);
  // The data scope is the simulation type that the search asks for, so without one there is
  // nothing to ask.
  if (!simType) return <p className="text-muted">Please select data scope.</p>;
  // Mounted while open and no longer, so its query isn't started by merely showing the settings.
  return (
    <>
      <Button icon={Search} className="self-start" onClick={() => setOpen(true)}>
        Find channels in sim results
      </Button>
      {isOpen && <SimChannelSearchModal open setOpen={setOpen} setTreeData={onFound} simType={simType} />}
    </>
  );
}
