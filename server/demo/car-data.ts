/*
 * Stores the demo's calculations and two configurations for reading car data, one inactive with a
 * single channel and one active with all of them. Calculations are looked up by name first, so
 * calling this for a second race series adds only the configurations. The ids found or created
 * then go into the active configuration.
 */
import type { Demo } from './add.ts';
import type { DemoEvent } from './championship.ts';

/**
 * From a name to the parameter that it yields and its formula. The order matters: the active
 * configuration takes the first two.
 */
const calculations = {
  'Brake balance': ['rBrakeFront', 'return $pBrakeF / ($pBrakeF + $pBrakeR)'],
  'Lateral grip': ['rGripLat', 'return $gLat / (1 + $FDownforce / (9.81 * $mCar))'],
  'Slip angle difference': ['aSlipDiff', 'return $aSlipF - $aSlipR'],
  'Wheel spin rear': ['vSlipR', 'return Math.Max($vWheelRL, $vWheelRR) - $vCar'],
};

/** How a car names its channels: the first one that a file holds counts. */
const channels = {
  vCar: [
    { name: 'Speed', gain: 0.277778, offset: 0 },
    { name: 'vCarGPS', gain: 1, offset: 0 },
  ],
  nEngine: [{ name: 'RPM', gain: 1, offset: 0 }],
  gLat: [{ name: 'Acc_Lat', gain: 9.81, offset: 0 }],
  pBrakeF: [{ name: 'Brake_Press_F', gain: 100_000, offset: 0 }],
  pBrakeR: [{ name: 'Brake_Press_R', gain: 100_000, offset: 0 }],
  pTyreFL: [{ name: 'TPMS_Press_FL', gain: 100_000, offset: 101_325 }],
  TBrakeDiscFL: [{ name: 'Brake_Temp_FL', gain: 1, offset: 273.15 }],
  BPitLimiter: [],
};

/**
 * The doubled backslashes are single ones in the result: "Results" gives D:\CarData\Results.
 */
const folder = (name: string) => `D:\\CarData\\${name}`;

/** The agent that reads what the cars have logged: today's setup, and the one of last year's tests. */
export function addCarData({ add, context }: Demo, event: DemoEvent, raceSeriesID: string, shortName: string) {
  // Gives the ids in the order of `calculations`, whether a record was found or has just been
  // added.
  const calculationIDs = Object.entries(calculations).map(([name, [parameter, functionString]]) => {
    // Both race series use the same ones.
    const known = context.store.where('Calculation', 'name', name)[0]?._id;
    const calculation = { name, parameter, functionString, type: 'DATA_SERVICE', version: '1', trigger: [] };
    // A known calculation is left as it is, its `isActive` too. Of the new ones, only "Wheel spin
    // rear" starts switched off.
    return known ?? add('Calculation', { ...calculation, isActive: name !== 'Wheel spin rear' });
  });
  // Differs from the next one in `active` and maps `vCar` alone, so its KPI and precondition can
  // name no other channel.
  add('CarDataServiceConfig', {
    name: `${shortName} last year's tests`,
    version: '1',
    active: false,
    raceSeriesID,
    ParameterMap: { vCar: channels.vCar },
    Kpi: { KpiParameters: ['vCar.Run.Max'], Preconditions: ['vCar.Run.Max > 0'] },
  });
  // Several names in here refer to each other and must change together. An engine's `QueueName` is
  // the `Name` of a queue, whose `SessionType` is the `name` of a session type. The KPI on
  // `rBrakeFront` needs "Brake balance", which is among the first two calculations. The first
  // pattern splits "Test_R12_FAR.ld" into event "Test", run 12 and driver "FAR", a key that
  // `DriverContestantLookup` gives as "7". The event's description is its name without spaces.
  add('CarDataServiceConfig', {
    name: `${shortName} car data`,
    version: '4',
    active: true,
    raceSeriesID,
    VLMCalculationIDs: calculationIDs.slice(0, 2),
    ParameterMap: channels,
    Kpi: {
      KpiParameters: ['vCar.Lap.Max', 'vCar.Run.Max', 'pTyreFL.Lap.Mean', 'rBrakeFront.Lap.Mean'],
      Preconditions: ['vCar.Run.Max >= 14', 'nEngine.Run.Max >= 2000'],
    },
    PostProcessingConfig: {
      ApplicationSettingsConfiguration: {
        ProcessedFolder: folder('Processed'),
        ResultsFolder: folder('Results'),
        FunctionsFolder: folder('Functions'),
        RunsheetMatching: 'RUNNUMBER',
        PitstopTriggers: [{ ParameterId: 'BPitLimiter', Value: 1, Type: 'EDGE' }],
        DriverContestantLookup: { FAR: '7', SOU: '8' },
      },
      EventConfiguration: { EventId: event.id, EventDescription: event.name.replaceAll(' ', '') },
      SessionManagerConfiguration: { OffloadFolder: folder('Offload'), OffloadSessionTypes: ['Logger', 'Telemetry'] },
      SessionTypesConfiguration: {
        SessionTypes: [
          {
            name: 'Logger',
            exts: ['.ld'],
            regExpressions: ['^(?<Event>\\w+)_R(?<NRun>\\d+)_(?<Driver>[A-Z]{3})'],
            folderUpLevel: 0,
            ignoreLiterals: ['fireup', 'rollout'],
          },
          {
            name: 'Telemetry',
            exts: ['.ztx', '.tx'],
            regExpressions: ['Car(?<Contestant>\\d+).*Run(?<NRun>\\d+)'],
            folderUpLevel: 2,
            ignoreLiterals: [],
          },
        ],
      },
      QueueManagerConfiguration: {
        Queues: [
          { Name: 'Garage', SessionType: 'Logger' },
          { Name: 'Live', SessionType: 'Telemetry' },
        ],
      },
      ProcessingEnginesConfiguration: {
        ImportersFolder: folder('Importers'),
        ParameterMapFile: folder('ParameterMap.json'),
        InternalCalculationsFolder: folder('Calculations'),
        UserCalculationsFolder: folder('UserCalculations'),
        ExportersFolder: folder('Exporters'),
        ProcessingEngineConfiguration: [
          {
            Name: 'Logger files',
            QueueName: 'Garage',
            Instances: 2,
            Importer: 'ATLAS_IMPORTER',
            Calculations: ['KPI_CALCULATION'],
            Exporters: { JSONFILE_EXPORTER: { OUTPUT: folder('Results') }, VELMORA_EXPORTER: { RETRIES: '3' } },
          },
          {
            Name: 'Telemetry files',
            QueueName: 'Live',
            Instances: 1,
            Importer: 'WINTAX_IMPORTER',
            Calculations: ['KPI_CALCULATION', 'EXAMPLE_CHANNEL_CALCULATION'],
            Exporters: {
              PARQUETFILE_EXPORTER: { OUTPUT: folder('Parquet') },
              WINTAX_EXPORTER: {
                DISTANCE_CHANNEL: 'sLap',
                FUEL_LEVEL: 'mFuel',
                OUTPUT_PATH: folder('WinTax'),
                TELDATAZTX_PATH: folder('Teldata'),
                SIMULATE_CALLS: false,
              },
            },
          },
        ],
      },
    },
  });
}
