/*
 * Draws setup fields through RenderSwitch and reads them back by their labels: values and
 * differences, fields that are closed to typing, choices that the specification no longer has, and
 * which fields redraw. Each test builds a setup and puts it into a static runtime. Specifications
 * come from the query cache, which must be filled before rendering under the query's name and the
 * setup's chassisSpecID, because requests never settle here.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react';
import { type ComponentType, Profiler } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { config_default } from '../../frame/base/settings.ts';
import { SpecificationField } from '../fields/SpecificationField.tsx';
import { compareSetups } from '../runtime/compareSetups.ts';
import { defaultSetupRuntime, type FlexSetup, SetupRuntimeStaticProvider } from '../runtime/SetupContext.tsx';
import { damperAdjusters } from '../sheets/parts/damperAdjusters.tsx';
import { calculateForSetup } from './parts/setup-calculation.ts';
import { RenderSwitch } from './RenderSwitch.tsx';

/**
 * idx 3 refers to the index of the property, not to its place in the list. Specification, index
 * and location together make up the key spec.disc.adjustables.3.FRONT_LEFT.
 */
const discs = (value: number) => [
  { specificationID: 'disc', readingLocation: 'FRONT_LEFT', measurements: [{ idx: 3, value }] },
];
/**
 * The arguments are what differs between two setups; the camber is 0 in both. Lengths are stored
 * in metres, and the specification has them shown in millimetres.
 */
const setupWith = (hRide: number, bar: string, disc: number) =>
  ({
    _id: 's1',
    chassisSpecID: 'c1',
    front: {
      hRide,
      antiRollBar: {
        position1: bar,
        specification: { antiRollBarConfigs: [{ position1: 'P1' }, { position1: 'P2' }] },
      },
    },
    frontLeft: { aCamber: 0 },
    chassisAssembly: { nestedPartInstances: discs(disc) },
    chassisSpec: {
      measurements: { lengths: 'MILLIMETRES' },
      // The lists of properties have gaps.
      customSpecs: [
        {
          _id: 'disc',
          name: 'Disc',
          adjustableProperties: [{ __typename: 'AdjustableLengthProperty', index: 3, name: 'D' }],
        },
      ],
    },
  }) as unknown as FlexSetup;

/**
 * The first is shown and the second is what it is compared with, so a difference is the first
 * minus the second.
 */
const [carSetup, compareCarSetup] = [setupWith(0.05225, 'P2', 0.031), setupWith(0.05, 'P1', 0.032)];
const keys = [
  'front.hRide',
  'front.antiRollBar.specification',
  'frontLeft.aCamber',
  'spec.disc.adjustables.3.FRONT_LEFT',
  'brakeSystem.rBrakeF',
  'powertrainFront.dAirRestrictor',
];

beforeEach(() => {
  // What fields ask for stays out, so that nothing but a test redraws them.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  // The cache outlives a render, so this also puts back the empty answer for anti-roll bars where
  // a test has stored another.
  queryClient.setQueryData(['GetChassisAntiRollBarSpecById', { id: 'c1' }], { specification: {} });
});

function show(deltaViewOn: boolean) {
  const changes = compareSetups(carSetup, compareCarSetup, carSetup.chassisSpec);
  const value = {
    ...defaultSetupRuntime,
    carSetup,
    compareCarSetup,
    changes,
    deltaViewOn,
    selectionScope: 'secondary' as const,
  };
  render(
    <QueryClientProvider client={queryClient}>
      <SetupRuntimeStaticProvider value={value}>
        {keys.map((fieldKey) => (
          <RenderSwitch key={fieldKey} item={{ fieldKey, type: 'INPUT', decimals: 1 } as never} />
        ))}
      </SetupRuntimeStaticProvider>
    </QueryClientProvider>,
  );
  // For the bar this is the value of the select, which equals its name, P2. Where value and text
  // can differ, textOf reads the text.
  const shownAt = (name: string) => screen.getByLabelText<HTMLInputElement>(name).value;
  return [
    'front.hRide',
    'front.antiRollBar.specification position 1',
    'frontLeft.aCamber',
    'spec.disc.adjustables.3.FRONT_LEFT',
  ].map(shownAt);
}

/** What a person reads in a field. */
function textOf(name: string) {
  const field = screen.getByLabelText<HTMLInputElement | HTMLSelectElement>(name);
  // Only a select has selectedOptions; an input shows its value itself.
  return 'selectedOptions' in field ? field.selectedOptions[0]?.text : field.value;
}

test('fields show their values, and in the view of differences what is different', () => {
  // One decimal is the least, not the most: 0.05225 m keeps both digits as 52.25, while a camber
  // of 0 gets one as 0.0.
  expect(show(false)).toEqual(['52.25', 'P2', '0.0', '31.0']);
  // The sheet doesn't read it, so what somebody writes there would vanish.
  expect(screen.getByLabelText<HTMLInputElement>('brakeSystem.rBrakeF').disabled).toBe(true);
  for (const name of ['front.hRide', 'powertrainFront.dAirRestrictor'])
    expect(screen.getByLabelText<HTMLInputElement>(name).disabled).toBe(false);
});

test('where differences show, nothing can be typed', () => {
  // 52.25 less 50 is +2.25, and 31 less 32 is -1.0. A position is text and can't be subtracted, so
  // P2 stays, and equal values give 0.0 without a sign.
  expect(show(true)).toEqual(['+2.25', 'P2', '0.0', '-1.0']);
  // Here the field is readOnly, whereas one that the sheet doesn't read is disabled.
  expect(screen.getByLabelText<HTMLInputElement>('front.hRide').readOnly).toBe(true);
});

test.each([
  ["isn't here yet", undefined],
  ['is missing', null],
])('where the specification %s, nobody types a figure whose unit it tells', (_, chassisSpec) => {
  // The note is text without a unit, so it stays open while the two figures are closed.
  const setup = { ...carSetup, chassisSpec, custom: { note: 'dry' } } as unknown as FlexSetup;
  render(
    <QueryClientProvider client={queryClient}>
      <SetupRuntimeStaticProvider value={{ ...defaultSetupRuntime, carSetup: setup }}>
        {['front.hRide', 'frontLeft.pTyreTarget', 'custom.note'].map((fieldKey) => (
          <RenderSwitch key={fieldKey} item={{ fieldKey, type: 'INPUT', decimals: 1 } as never} />
        ))}
      </SetupRuntimeStaticProvider>
    </QueryClientProvider>,
  );
  const fields = screen.getAllByRole<HTMLInputElement>('textbox');
  // The fields come in the order of their keys. Without a unit the height shows as stored,
  // 0.05225, and the tyre pressure, which the setup lacks, is empty.
  expect(fields.map(({ value, disabled }) => [value, disabled])).toEqual([
    ['0.05225', true],
    ['', true],
    ['dry', false],
  ]);
});

test('a setup that has moved to another version of its chassis shows what was stored before', () => {
  // The current ID ends in 3, and iterationIDs lists all three: for the spring spring1, spring2
  // and spring3. The setup below stores earlier ones, which can be matched only through this list.
  const versions = (name: string) => ({ _id: `${name}3`, iterationIDs: [1, 2, 3].map((version) => name + version) });
  const spring = { ...versions('spring'), name: 'Soft', decommissioned: false, allowableSockets: ['Front Left'] };
  const wing = { ...versions('wing'), name: 'Wing', positions: [4, 5], positionNames: ['P4', 'P5'] };
  const pack = { ...versions('pack'), name: 'Sprint', aeroElementSpecs: [wing] };
  const answers = {
    GetChassisSpringSpecById: { springSpecs: [spring] },
    GetChassisAeroSpecById: { aeroPackageSpecs: [pack] },
  };
  for (const [query, specification] of Object.entries(answers))
    queryClient.setQueryData([query, { id: 'c1' }], { specification });
  const adjustableProperties = [{ __typename: 'AdjustableNumberProperty', index: 0, name: 'Shims' }];
  // Each stored ID is an earlier one: spring1, pack2, wing1 and upright2. None equals the _id of
  // its specification.
  const moved = {
    _id: 's2',
    chassisSpecID: 'c1',
    frontLeft: { spring: { specificationID: 'spring1' } },
    aeroPackage: { specificationID: 'pack2', aeroElements: [{ specificationID: 'wing1', positionName: 'P5' }] },
    chassisAssembly: {
      nestedPartInstances: [
        { specificationID: 'upright2', readingLocation: 'FRONT', measurements: [{ idx: 0, value: 7 }] },
      ],
    },
    chassisSpec: { customSpecs: [{ ...versions('upright'), adjustableProperties }] },
  } as unknown as FlexSetup;
  // No label is given, so each field is found by its key. The key of the upright has the current
  // ID, upright3, though its measurement is stored under upright2.
  const shown = {
    'frontLeft.spring.specification': 'Soft',
    'aeroPackage.specification': 'Sprint',
    'aero.Wing.positionNames': 'P5',
    'spec.upright3.adjustables.0.FRONT': '7',
  };
  render(
    <QueryClientProvider client={queryClient}>
      <SetupRuntimeStaticProvider value={{ ...defaultSetupRuntime, carSetup: moved }}>
        {Object.keys(shown).map((fieldKey) => (
          <RenderSwitch key={fieldKey} item={{ fieldKey, type: 'INPUT' } as never} />
        ))}
      </SetupRuntimeStaticProvider>
    </QueryClientProvider>,
  );
  // Comparing all fields as one object lets a failure show every text at once.
  expect(Object.fromEntries(Object.keys(shown).map((name) => [name, textOf(name)]))).toEqual(shown);
  const calculated = { functionString: 'return 2 * ($spec.upright3.0.FRONT)' };
  // The formula names upright3, property 0 and FRONT. It has to find the 7 stored under upright2,
  // and twice that is 14.
  expect(calculateForSetup(calculated, moved)).toBe(14);
});

test('a choice that was renamed or removed since still shows, and a key finds an element by a former name', () => {
  // The element is called 'Rear wing' now and was called 'Wing' before, which is the name in the
  // keys aero.Wing below. Its only position name is 'Low', while the setup has stored 'P4'.
  const wing = {
    _id: 'wing',
    name: 'Rear wing',
    iterations: [{ name: 'Wing' }],
    positions: [4],
    positionNames: ['Low'],
  };
  const answers = {
    GetChassisAeroSpecById: { aeroPackageSpecs: [{ _id: 'sprint', aeroElementSpecs: [wing] }] },
    GetChassisDifferentialSpecById: {
      powertrain: {
        differentialSpecs: [{ _id: 'diff', powertrainLocation: 'REAR', differentialConfigs: [{ name: 'Soft' }] }],
      },
    },
  };
  for (const [query, specification] of Object.entries(answers))
    queryClient.setQueryData([query, { id: 'c1' }], { specification });
  // Neither stored measurement is among these choices: 0.002 isn't 1, and 'old' isn't 'A'.
  const choices = { valueNames: ['A'], values: [1] };
  // A number stands in value and a text in stringValue; idx tells which property each belongs to.
  const measurements = [
    { idx: 0, value: 0.002 },
    { idx: 1, stringValue: 'old' },
  ];
  const setup = {
    _id: 's3',
    chassisSpecID: 'c1',
    front: { antiRollBar: { position1: 'P2', specification: { antiRollBarConfigs: [{ position1: 'Soft' }] } } },
    powertrainRear: { differentialSpecID: 'diff', differentialConfigName: '45/60' },
    aeroPackage: {
      specificationID: 'sprint',
      aeroElements: [{ specificationID: 'wing', position: 4, positionName: 'P4' }],
    },
    chassisAssembly: {
      nestedPartInstances: [{ specificationID: 'duct', readingLocation: 'FRONT_LEFT', measurements }],
    },
    chassisSpec: {
      measurements: {},
      customSpecs: [
        {
          _id: 'duct',
          adjustableProperties: [
            { __typename: 'AdjustableLengthProperty', index: 0, adjustableLength: choices },
            { __typename: 'AdjustableStringProperty', index: 1, adjustableString: choices },
          ],
        },
      ],
    },
  } as unknown as FlexSetup;
  // What a field adds to the label depends on its kind: the bar adds its axle and position, a part
  // its location, and the others nothing.
  const shown: [fieldKey: string, name: string, text: string][] = [
    ['front.antiRollBar.specification', 'Opening front position 1', 'P2'],
    ['powertrainRear.differentialConfig', 'Opening', '45/60'],
    ['aero.Wing.positionNames', 'Opening', 'P4'],
    ['aero.Wing.positions', 'Opening', '4'],
    ['spec.duct.adjustables.0.FRONT_LEFT', 'Opening front left', '2 mm'],
    ['spec.duct.adjustables.1.FRONT_LEFT', 'Opening front left', 'old'],
  ];
  for (const [fieldKey, name, text] of shown) {
    // The fields are drawn one at a time because several end up with the same label, and
    // getByLabelText throws when it finds more than one.
    const { unmount } = render(
      <QueryClientProvider client={queryClient}>
        <SetupRuntimeStaticProvider value={{ ...defaultSetupRuntime, carSetup: setup }}>
          <RenderSwitch item={{ fieldKey, type: 'INPUT' } as never} label="Opening" />
        </SetupRuntimeStaticProvider>
      </QueryClientProvider>,
    );
    // The second argument names the key in the message of a failure, as the labels alone don't
    // tell the rows apart.
    expect(textOf(name), fieldKey).toBe(text);
    unmount();
  }
});

test('what was chosen without a connection shows its own adjusters and positions', () => {
  // The new name starts with a capital because JSX takes a lowercase one for an HTML element.
  const { View: Adjusters } = damperAdjusters('frontLeft') as { View: ComponentType };
  const damperSpecs = [{ _id: 'new', name: 'new', damperAdjusters: [{ name: 'HS' }] }];
  const antiRollBarSpecs = [{ _id: 'new', antiRollBarConfigs: [{ position1: 'Soft' }] }];
  queryClient.setQueryData(['GetChassisDamperSpecById', { id: 'c1' }], { specification: { damperSpecs } });
  // This replaces the empty answer from beforeEach, which has no bar with the ID 'new'.
  queryClient.setQueryData(['GetChassisAntiRollBarSpecById', { id: 'c1' }], { specification: { antiRollBarSpecs } });
  // One object serves as both the former damper and the former bar. LS and P1 occur nowhere else
  // here, so they would show only if a field still read the former specification.
  const former = { _id: 'old', damperAdjusters: [{ name: 'LS' }], antiRollBarConfigs: [{ position1: 'P1' }] };
  // The ID is already that of the new element while the object beside it is still the old one. The
  // fields have to follow the ID and look it up in the cached answers.
  const chosen = { specificationID: 'new', specification: former };
  const setup = {
    _id: 's4',
    chassisSpecID: 'c1',
    front: { antiRollBar: chosen },
    frontLeft: { damper: { ...chosen, adjusters: [{ value: 5 }] } },
  } as unknown as FlexSetup;
  render(
    <QueryClientProvider client={queryClient}>
      <SetupRuntimeStaticProvider value={{ ...defaultSetupRuntime, carSetup: setup }}>
        {['frontLeft.damper.specification', 'front.antiRollBar.specification'].map((fieldKey) => (
          <RenderSwitch key={fieldKey} item={{ fieldKey, type: 'INPUT' } as never} label="Fitted" />
        ))}
        {/* The sheets of the car models */}
        <SpecificationField of="front.antiRollBar.specification" aria-label="Bar" />
        <Adjusters />
      </SetupRuntimeStaticProvider>
    </QueryClientProvider>,
  );
  // Both the layout's field and the one of the car sheets must offer HS with the stored 5. With
  // the former damper the adjuster would be called LS, and the search by label would throw.
  for (const adjuster of ['Fitted front left HS', 'frontLeft HS']) expect(textOf(adjuster)).toBe('5');
  for (const position of ['Fitted front position 1', 'Bar position 1']) {
    const { options } = screen.getByLabelText<HTMLSelectElement>(position);
    // P1 must not appear, as it belongs to the former bar. trim also removes a no-break space, so
    // an empty entry made of one counts as ''.
    expect([...options].map(({ text }) => text.trim())).toEqual(['', 'Soft']);
  }
});

test('a value that changes redraws its own field, and no other', async () => {
  // Many of these have no value in the setup. They are here for what they read from it, since
  // reading too much would redraw them.
  const fieldKeys = [
    ...['front.hRide', 'frontLeft.aCamber', 'front.antiRollBar.specification', 'frontLeft.damper.specification'],
    ...['frontLeft.spring.specification', 'powertrainCentral.gears.3', 'powertrainCentral.differentialConfig'],
    ...[
      'aeroPackage.specification',
      'aero.Wing.positions',
      'mBallasts.nose',
      'custom.note',
      'specGroup.g.specification',
    ],
    ...['spec.disc.adjustables.3.FRONT_LEFT', 'part.custom.disc.FRONT_LEFT.select', 'tracking.disc.item.FRONT_LEFT'],
  ];
  const redrawn: string[] = [];
  // Only the value of the provider is new in each call. The fields inside are the same element
  // every time, so React skips them unless something they subscribe to has changed.
  const sheet = (carSetup: FlexSetup) => (
    <SetupRuntimeStaticProvider value={{ ...defaultSetupRuntime, carSetup, compareCarSetup }}>
      {fields}
    </SetupRuntimeStaticProvider>
  );
  const fields = (
    <QueryClientProvider client={queryClient}>
      {fieldKeys.map((fieldKey) => (
        <Profiler key={fieldKey} id={fieldKey} onRender={(id) => redrawn.push(id)}>
          <RenderSwitch item={{ fieldKey, type: 'INPUT' } as never} />
        </Profiler>
      ))}
    </QueryClientProvider>
  );
  const { rerender } = render(sheet(carSetup));
  // Waiting for a timer lets updates that follow the first drawing finish, so they aren't counted
  // as caused by the change.
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  // The list is emptied in place because the Profiler callbacks hold on to this very array.
  redrawn.length = 0;
  // front is a new object, but its antiRollBar is the same one as before. A field that read the
  // whole of front would redraw here, and the bar must not.
  rerender(sheet({ ...carSetup, front: { ...carSetup.front, hRide: 0.06 } } as FlexSetup));
  // A set, because it doesn't matter how often the field redraws, only that no other one does.
  expect(new Set(redrawn)).toEqual(new Set(['front.hRide']));
});
