import type { ChassisSpec } from '../version/chassis-spec.ts';

/** A program outside that simulates setups of this specification. */
export type SimulationModel = NonNullable<NonNullable<ChassisSpec['customSimulationModels']>[number]>;

/** As its form holds it: the settings are a JSON text. */
export type ModelValues = Omit<SimulationModel, 'data' | 'dataMapping'> & {
  data: string;
  dataMapping: SimulationModel['dataMapping'] | '';
};

export const newModel: ModelValues = {
  name: '',
  version: '',
  endPoint: '',
  serverPort: null,
  dataMapping: '',
  data: '',
};

export const modelValuesOf = ({ data, ...model }: SimulationModel): ModelValues => ({
  ...model,
  data: data === null || data === undefined ? '' : JSON.stringify(data, null, 2),
});

export const modelOf = ({ data, dataMapping, endPoint, ...model }: ModelValues): SimulationModel => ({
  ...model,
  // The address has a slash before it already.
  endPoint: endPoint?.trim().replace(/^\/+/, '') ?? null,
  dataMapping: dataMapping || null,
  data: data.trim() ? JSON.parse(data) : undefined,
});
