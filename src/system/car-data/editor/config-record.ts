import { isPlainObject, mapValues } from 'es-toolkit';
import type {
  GetCarDataServiceConfigQuery,
  UpdateByIdCarDataServiceConfigInput,
} from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { prepareUpdate } from '../../../domain/records.ts';

export type LoadedConfig = NonNullable<GetCarDataServiceConfigQuery['carDataServiceConfig']>;
type Processing = NonNullable<LoadedConfig['PostProcessingConfig']>;
type LoadedEngine = NonNullable<
  NonNullable<NonNullable<Processing['ProcessingEnginesConfiguration']>['ProcessingEngineConfiguration']>[number]
>;

export interface Exporter {
  kind: keyof NonNullable<LoadedEngine['Exporters']>;
  settings: Record<string, unknown>;
}

export interface Engine extends Omit<LoadedEngine, 'Exporters'> {
  /** Each kind once. As a list, since an exporter may do without settings. */
  Exporters: Exporter[];
  /** What the engine is to be called. `Name` tells until then which one it is. */
  ConfigName?: string;
}

/** One channel of a car's data that stands for a parameter. */
export interface Identifier {
  name: string;
  gain: number;
  offset: number;
}
export type ParameterMap = Record<string, Identifier[]>;

/** Ends the entry of a KPI that has no statistic yet. */
export const EMPTY = '#EMPTY#';

const present = <T>(list: readonly (T | null)[] | null | undefined) => (list ?? []).filter(notNullish);

const exportersOf = ({ Exporters }: LoadedEngine) =>
  Object.entries(Exporters ?? {}).flatMap(([kind, settings]): Exporter[] =>
    isPlainObject(settings) ? [{ kind: kind as Exporter['kind'], settings }] : [],
  );

/** The record as the tabs edit it: with all its parts, and lists without gaps. */
export function toFormValues({ name, VLMCalculationIDs, ParameterMap, Kpi, PostProcessingConfig }: LoadedConfig) {
  const processing = PostProcessingConfig;
  const engines = processing?.ProcessingEnginesConfiguration;
  const settings = processing?.ApplicationSettingsConfiguration;
  return {
    name,
    VLMCalculationIDs: present(VLMCalculationIDs),
    ParameterMap: mapValues((ParameterMap ?? {}) as ParameterMap, (identifiers) =>
      Array.isArray(identifiers) ? identifiers : [],
    ),
    Kpi: { KpiParameters: present(Kpi?.KpiParameters), Preconditions: present(Kpi?.Preconditions) },
    PostProcessingConfig: {
      EventConfiguration: { ...processing?.EventConfiguration },
      SessionManagerConfiguration: {
        ...processing?.SessionManagerConfiguration,
        OffloadSessionTypes: present(processing?.SessionManagerConfiguration?.OffloadSessionTypes),
      },
      SessionTypesConfiguration: { SessionTypes: present(processing?.SessionTypesConfiguration?.SessionTypes) },
      QueueManagerConfiguration: { Queues: present(processing?.QueueManagerConfiguration?.Queues) },
      ApplicationSettingsConfiguration: {
        ...settings,
        PitstopTriggers: present(settings?.PitstopTriggers),
        DriverContestantLookup: (settings?.DriverContestantLookup ?? {}) as Record<string, string>,
      },
      ProcessingEnginesConfiguration: {
        ...engines,
        ProcessingEngineConfiguration: present(engines?.ProcessingEngineConfiguration).map(
          (engine): Engine => ({ ...engine, Exporters: exportersOf(engine) }),
        ),
      },
    },
  };
}

export type ConfigValues = ReturnType<typeof toFormValues>;

/** What the entries of the lists are known by. */
export const idFields = ['Name', 'name', 'kind', 'ParameterId'];

/** An emptied number or choice is none, however deep it stands. */
const emptiedAsNull = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(emptiedAsNull);
  return isPlainObject(value) ? mapValues(value, (inner) => (inner === '' ? null : emptiedAsNull(inner))) : value;
};

const engineRecord = ({ ConfigName, Exporters, ...engine }: Engine) => ({
  ...engine,
  Name: ConfigName || engine.Name,
  Exporters: Object.fromEntries(Exporters.map(({ kind, settings }) => [kind, settings])),
});

export function toRecord({ Kpi, PostProcessingConfig, ...values }: ConfigValues) {
  const { ProcessingEnginesConfiguration: engines, ...processing } = PostProcessingConfig;
  const record = {
    ...values,
    Kpi: { ...Kpi, KpiParameters: Kpi.KpiParameters.filter((entry) => !entry.endsWith(EMPTY)) },
    PostProcessingConfig: {
      ...processing,
      ProcessingEnginesConfiguration: {
        ...engines,
        ProcessingEngineConfiguration: engines.ProcessingEngineConfiguration.map(engineRecord),
      },
    },
  };
  return emptiedAsNull(prepareUpdate(record)) as UpdateByIdCarDataServiceConfigInput;
}
