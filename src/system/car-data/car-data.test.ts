/*
 * Checks the plain functions behind the car data configuration editor, without rendering anything.
 * The first tests take one stored configuration through its conversions: to a file and back, to
 * form values and back to a record, and through a merge with a colleague's edit. The later ones
 * cover the helpers of single tabs, for KPIs, channel identifiers, run conditions, exporters and
 * named groups.
 */
import { expect, test } from 'vitest';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { newIdentifier } from './channel-map/parameter-map.ts';
import { type ConfigValues, idFields, type LoadedConfig, toFormValues, toRecord } from './editor/config-record.ts';
import { kpiRows, operandOf, toggled, withKpi, withoutKpi } from './kpi/kpi-entries.ts';
import { type ConfigData, configFile, importedRecord, readConfigFile } from './list/config-file.ts';
import { draftOf, isComplete, ofOtherKind, withExporter } from './processing/engines/exporters.ts';
import { namedGroups } from './processing/namedGroups.ts';

/**
 * A complete set of WinTAX settings, named so that a later test can take it up again.
 */
const wintax = { OUTPUT_PATH: 'out', TELDATAZTX_PATH: 'in', SIMULATE_CALLS: true };
/**
 * Exporters as the record stores them, an object keyed by kind. The empty settings of
 * JSONFILE_EXPORTER are there on purpose: such an exporter must still survive the conversions.
 */
const exporters = {
  ATLAS10_EXPORTER: { a: '1' },
  JSONFILE_EXPORTER: {},
  VELMORA_EXPORTER: { b: '2' },
  PARQUETFILE_EXPORTER: { c: '3' },
  WINTAX_EXPORTER: wintax,
};
/**
 * The null among the engines and the empty list under target are edge cases that the conversions
 * have to bear.
 */
const stored = {
  _id: 'a',
  active: true,
  name: 'GT',
  VLMCalculationIDs: ['x'],
  ParameterMap: { vCar: [{ name: 'Speed', gain: 1, offset: 0 }], target: [] },
  Kpi: { KpiParameters: ['vCar.Run.Max'], Preconditions: ['vCar.Run.Max > 0'] },
  PostProcessingConfig: {
    ApplicationSettingsConfiguration: {
      RunsheetMatching: 'STANDARD',
      PitstopTriggers: [{ ParameterId: 'p', Value: 1 }],
    },
    ProcessingEnginesConfiguration: {
      ProcessingEngineConfiguration: [{ Name: 'one', Instances: 1, Exporters: exporters }, null],
    },
  },
} as unknown as LoadedConfig;

/**
 * The first engine of a record, where the tests make their edits.
 */
const engineOf = (record: ReturnType<typeof toRecord>) =>
  record.PostProcessingConfig?.ProcessingEnginesConfiguration?.ProcessingEngineConfiguration?.[0];

test('a configuration that is exported and imported is the same, with all exporters', () => {
  const { name, text } = configFile(stored as unknown as ConfigData);
  expect(name).toBe('GTConfig.json');
  const read = readConfigFile(text);
  // Import changes two things alone: the name gets a suffix, and the race series is the one handed
  // in, not one from the file.
  expect(importedRecord(read as ConfigData, 'series')).toEqual({
    ...stored,
    name: 'GT - imported',
    raceSeriesID: 'series',
  });
  // Text that is no JSON, JSON of another shape and a configData that is no configuration all give
  // undefined instead of throwing. The second argument of expect names the failing text.
  for (const other of [
    '',
    '[]',
    '{}',
    'null',
    '{"configData":3}',
    '{"configData":[]}',
    '{"configData":{"columns":[]}}',
  ])
    expect(readConfigFile(other), other).toBeUndefined();
});

test('the record that goes to the server has what was typed, and nulls for what was emptied, at any depth', () => {
  const values = toFormValues(stored);
  // Without an edit, the engine comes back from the form values just as it was stored.
  expect(engineOf(toRecord(values))).toEqual({ Name: 'one', Instances: 1, Exporters: exporters });
  const { ApplicationSettingsConfiguration: settings, ProcessingEnginesConfiguration: engines } =
    values.PostProcessingConfig;
  // An emptied input leaves an empty string in the form. The record must hold null in its place,
  // also inside the items of a list.
  Object.assign(settings, { RunsheetMatching: '', PitstopTriggers: [{ ParameterId: 'p', Value: '' }] });
  Object.assign(engines.ProcessingEngineConfiguration[0], { ConfigName: 'two', Instances: '' });
  // This entry stands for a KPI without any box ticked. It exists for the form alone, so the
  // record below still has just vCar.Run.Max.
  values.Kpi.KpiParameters.push('nEngine.#EMPTY#');
  const record = toRecord(values);
  expect(record.PostProcessingConfig?.ApplicationSettingsConfiguration).toMatchObject({
    RunsheetMatching: null,
    PitstopTriggers: [{ ParameterId: 'p', Value: null }],
  });
  // The form calls the name of an engine ConfigName and the record calls it Name, so the typed
  // 'two' must arrive under Name.
  expect(engineOf(record)).toEqual({ Name: 'two', Instances: null, Exporters: exporters });
  expect(record.Kpi?.KpiParameters).toEqual(['vCar.Run.Max']);
  // The stored configuration is active, but a save from the editor leaves that property out and so
  // can't overwrite it.
  expect(record).not.toHaveProperty('active');
});

test('what a colleague did to another engine, channel or exporter stays', () => {
  // Three separate copies of the same configuration, so that an edit to one doesn't show in the
  // others.
  const [opened, theirs, mine] = [0, 1, 2].map(() => toFormValues(structuredClone(stored)));
  const engine = ({ PostProcessingConfig }: ConfigValues) =>
    PostProcessingConfig.ProcessingEnginesConfiguration.ProcessingEngineConfiguration[0];
  theirs.ParameterMap.nEngine = [];
  engine(theirs).QueueName = 'fast';
  engine(mine).ConfigName = 'two';
  // In the form the exporters are a list of kinds with settings, so one is removed by filtering.
  // In the record they are keyed by kind again.
  engine(mine).Exporters = engine(mine).Exporters.filter(({ kind }) => kind !== 'JSONFILE_EXPORTER');
  delete mine.ParameterMap.target;
  const { record, conflicts } = mergeRecord({ opened, stored: theirs, edited: mine }, { idFields });
  expect(conflicts).toEqual([]);
  // What remains once the JSON exporter is taken out. As toMatchObject tolerates extra keys, its
  // absence gets a check of its own below.
  const { JSONFILE_EXPORTER, ...left } = exporters;
  expect(engineOf(toRecord(record))).toMatchObject({ Name: 'two', QueueName: 'fast', Exporters: left });
  expect(engineOf(toRecord(record))?.Exporters).not.toHaveProperty('JSONFILE_EXPORTER');
  // Turning the map into JSON drops keys whose value is undefined, and toEqual ignores the
  // undefined target in the expectation. So the channel removed here is gone, and the colleague's
  // nEngine is there.
  expect(JSON.parse(JSON.stringify(record.ParameterMap))).toEqual({
    ...stored.ParameterMap,
    target: undefined,
    nEngine: [],
  });
});

test('KPIs are rows of names, whose boxes are their entries', () => {
  // A KPI that is added without entries gets the #EMPTY# mark, which keeps its row alive. The rows
  // come out sorted by name, although vCarX was entered before vCar.
  const entries = toggled(withKpi(['vCarX.Run.Max', 'vCar.Run.Max'], 'aKPI'), 'vCar.Lap.Mean');
  expect(kpiRows(entries)).toEqual([
    ['aKPI', '#EMPTY#'],
    ['vCar', 'Run.Max Lap.Mean'],
    ['vCarX', 'Run.Max'],
  ]);
  // The whole name has to match: removing vCar must leave vCarX, which merely starts the same.
  expect(withoutKpi(entries, 'vCar')).toEqual(['vCarX.Run.Max', 'aKPI.#EMPTY#']);
  // Toggling an entry that is present takes it out again.
  expect(toggled(entries, 'vCar.Run.Max')).not.toContain('vCar.Run.Max');
});

// Each row has what was typed and what should come of it. Blank factors become gain 1 and offset
// 0, and a comma or a printed minus is understood. A name that is taken once trimmed, a word as a
// factor and an empty name give nothing.
test.each([
  [
    { name: ' b ', gain: '1,5', offset: '' },
    { name: 'b', gain: 1.5, offset: 0 },
  ],
  [
    { name: 'b', gain: ' ', offset: '\u22122' },
    { name: 'b', gain: 1, offset: -2 },
  ],
  [{ name: 'a ', gain: '', offset: '' }, undefined],
  [{ name: 'b', gain: 'two', offset: '' }, undefined],
  [{ name: '', gain: '1', offset: '1' }, undefined],
])('the identifier %j', (typed, identifier) => {
  expect(newIdentifier(typed, [{ name: 'a', gain: 1, offset: 0 }])).toEqual(identifier);
});

test('a condition of a run holds its numbers with a decimal point', () => {
  // Both kinds of operand stay strings: a channel is merely trimmed, while 70,5 becomes '70.5'.
  expect([' vCar.Run.Max ', '70,5', '\u22122', '50'].map(operandOf)).toEqual(['vCar.Run.Max', '70.5', '-2', '50']);
});

test('another kind for a new exporter leaves the WinTAX exporter of the engine alone', () => {
  const present = [{ kind: 'WINTAX_EXPORTER' as const, settings: wintax }];
  // Choosing a kind that the engine has already takes over its settings, so the draft edits that
  // exporter and doesn't start empty.
  const asWintax = ofOtherKind(draftOf(present, ''), 'WINTAX_EXPORTER', present);
  expect(asWintax.settings).toEqual(wintax);
  // A single path isn't enough for WinTAX: the same draft with OUTPUT_PATH alone is incomplete.
  expect([isComplete(asWintax), isComplete({ ...asWintax, settings: { OUTPUT_PATH: 'a' } })]).toEqual([true, false]);
  // Moving on to another kind must not carry the WinTAX settings along; the JSON draft begins with
  // none.
  const asJson = ofOtherKind(asWintax, 'JSONFILE_EXPORTER', present);
  expect(withExporter(present, asJson)).toEqual([...present, { kind: 'JSONFILE_EXPORTER', settings: {} }]);
  // A draft without a kind adds nothing, even if it has settings.
  expect(withExporter(present, { kind: '', settings: { a: '1' } })).toEqual(present);
});

test('named groups of a file name', () => {
  // The match starts at R12, as the first R is not followed by a digit, and \w stops at the dot,
  // which leaves FAR.
  expect(namedGroups('R(?<NRun>\\d+)_(?<Driver>\\w+)', 'KR_R12_FAR.ld')).toEqual([
    ['NRun', '12'],
    ['Driver', 'FAR'],
  ]);
  // An invalid pattern, one without named groups and one that doesn't match all give an empty
  // list.
  expect([namedGroups('(', 'a'), namedGroups('a', 'a'), namedGroups('(?<A>a)', 'b')]).toEqual([[], [], []]);
});
