import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { IJsonModel } from 'flexlayout-react';
import { type ComponentType, createElement, use, useEffect } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { config_default } from '../frame/base/settings.ts';
import { type FlexLayout, useFlexLayoutContext } from './FlexLayoutContext.ts';
import { FlexLayoutContextProvider } from './FlexLayoutContextProvider.tsx';
import { TabNodeContext } from './TabNodeContext.ts';
import { VelmoraFlexLayout } from './VelmoraFlexLayout.tsx';

/** How often the panel of each tab was mounted */
const mounts: Record<string, number> = {};
/**
 * Tabs named here make Probe throw while rendering; taking the name out lets the next attempt
 * succeed.
 */
const broken = new Set<string>();

function Probe() {
  const name = use(TabNodeContext).node?.getName() ?? '';
  // Depends on the name alone, so a mere re-render isn't counted, but a remount is.
  useEffect(() => {
    mounts[name] = (mounts[name] ?? 0) + 1;
  }, [name]);
  if (broken.has(name)) throw new Error('broken');
  return <p>Panel of {name}</p>;
}

// Both filter and grid draw Probe, while subLayout draws the real SubLayoutPanel, so nesting is
// tested with the code that does it.
vi.mock('./panelRegistry.tsx', async () => {
  const { SubLayoutPanel } = await import('./SubLayoutPanel.tsx');
  // As functions, since this runs before anything of this file.
  const entry = (Panel: () => ComponentType) => ({
    hasOwnForm: false,
    Editor: () => 'No settings',
    get panel() {
      return createElement(Panel());
    },
  });
  return {
    panelRegistry: { filter: entry(() => Probe), grid: entry(() => Probe), subLayout: entry(() => SubLayoutPanel) },
  };
});

/**
 * The name doubles as the id, so two tabs of the same name also clash by id.
 */
const tab = (name: string, component = 'filter', config?: object) => ({
  type: 'tab',
  id: name,
  name,
  component,
  config,
});
/**
 * One row with one tabset, under the same two ids at every depth. The cast lets tests put in
 * damaged tabs as well.
 */
const nest = (...children: object[]) =>
  ({
    global: {},
    borders: [],
    layout: { type: 'row', id: 'row', children: [{ type: 'tabset', id: 'set', children }] },
  }) as unknown as IJsonModel;

let layout: FlexLayout;
/**
 * Assigned anew whenever the context changes, so read layout afresh after each act and don't keep
 * its fields.
 */
function Reader() {
  layout = useFlexLayoutContext();
  return null;
}

/**
 * A new QueryClient for each render keeps cached answers from passing between tests.
 */
const show = () =>
  render(
    <QueryClientProvider client={new QueryClient()}>
      <FlexLayoutContextProvider intendedFor="KPI">
        <VelmoraFlexLayout />
        <Reader />
      </FlexLayoutContextProvider>
    </QueryClientProvider>,
  );
/**
 * Comes before show in every test, so that the layout is there when the provider first renders.
 */
const keep = (model: unknown) => config_default.set('KPI-layoutConfig', { _id: 'a', name: 'Mine', model });
const stored = () => config_default.get('KPI-layoutConfig');
const tabNamed = (name: string) => screen.findByRole('tab', { name });

beforeEach(() => {
  localStorage.clear();
  for (const name of Object.keys(mounts)) delete mounts[name];
  broken.clear();
  // A tab without a size is never drawn.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 800, 600));
});

test('a panel mounts once at any depth, whatever is done to the layout', async () => {
  const inner = nest(tab('Deep'), tab('Deep two'));
  // Three levels: Nest holds Inner and Middle, and Middle holds Deep and Deep two. Outer shares a
  // tabset with Nest, and Beside has one to itself.
  const middle = nest(tab('Inner'), tab('Middle', 'subLayout', { model: inner }));
  const sets = [[tab('Nest', 'subLayout', { model: middle }), tab('Outer')], [tab('Beside')]];
  keep({ layout: { type: 'row', children: sets.map((children) => ({ type: 'tabset', children })) } });
  const { container } = show();
  await screen.findByText('Panel of Inner');
  fireEvent.click(await tabNamed('Middle'));
  await screen.findByText('Panel of Deep');
  // Each click hides something: Inner covers Middle, and Outer covers Nest with all it holds. The
  // last two clicks bring both back, which must not mount their panels again.
  for (const name of ['Deep two', 'Deep', 'Inner', 'Outer', 'Nest', 'Middle']) fireEvent.click(await tabNamed(name));

  // Remembered before the splitter is moved, to show that the move was stored and not only drawn.
  const { weight } = stored().model.layout.children[0];
  fireEvent.keyDown(screen.getByRole('separator'), { key: 'ArrowRight' });
  expect(stored().model.layout.children[0].weight).not.toBe(weight);
  // Looked up at each call, since the button may have been redrawn. The first click maximises the
  // first tabset and the second restores it.
  const maximise = () => container.querySelector('[data-layout-path="/ts0/button/max"]') as Element;
  fireEvent.click(maximise());
  fireEvent.click(maximise());
  act(() => layout.setLayoutIsLocked(true));
  expect(screen.queryByRole('button', { name: 'Add Tab' })).toBeNull();
  act(() => layout.setLayoutIsLocked(false));
  // Nest and Middle are missing because they draw a nested layout, not Probe.
  expect(mounts).toEqual({ Inner: 1, Deep: 1, 'Deep two': 1, Outer: 1, Beside: 1 });
});

test('what is changed in a layout within a layout is kept, and the layout counts as unsaved', async () => {
  keep(nest(tab('Nest', 'subLayout', { model: nest(tab('Middle', 'subLayout', { model: nest(tab('Deep')) })) })));
  show();
  await screen.findByText('Panel of Deep');
  expect(layout.currentLayoutIsUnsaved).toBe(false);
  // Each of the three layouts has a button of its own, and the innermost one's comes last.
  const [, , deepest] = screen.getAllByRole('button', { name: 'Add Tab' });
  await userEvent.click(deepest);
  // Follows the outer layout into Nest's config to reach Middle, whose config in turn holds the
  // tabs around Deep. The change had to be written through both levels to be found here.
  const [middle] = stored().model.layout.children[0].children[0].config.model.layout.children[0].children;
  const tabs: { name: string; component: string }[] = middle.config.model.layout.children[0].children;
  expect(tabs.map(({ name, component }) => [name, component])).toEqual([
    ['Deep', 'filter'],
    ['Grid ', 'grid'],
  ]);
  // Only the model was replaced; the id and name stored beside it are still there.
  expect(stored()).toMatchObject({ _id: 'a', name: 'Mine' });
  expect(layout.currentLayoutIsUnsaved).toBe(true);
});

test('an empty nested layout is set up by its button', async () => {
  keep(nest(tab('Nest', 'subLayout', {})));
  show();
  const add = () => screen.findAllByRole('button', { name: 'Add Tab' });
  // One button belongs to the outer tabset, the other is what SubLayoutPanel shows while it has no
  // model.
  await waitFor(async () => expect(await add()).toHaveLength(2));
  await userEvent.click((await add())[1]);
  // The panel's button gives way to that of the new tabset, so the buttons are searched for again
  // and the second is recognised by the tabset around it.
  await waitFor(async () => expect((await add())[1].closest('.flexlayout__tabset')).not.toBeNull());
  expect(stored().model.layout.children[0].children[0].config.model).toMatchObject({
    borders: [],
    layout: { type: 'row' },
  });
});

test('a panel that fails says so in its own tab, and gets another chance', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  broken.add('Laps');
  // Each tab has a tabset of its own, so both panels are visible at once and Runs can prove itself
  // unharmed.
  keep({
    layout: {
      type: 'row',
      children: ['Laps', 'Runs'].map((name) => ({ type: 'tabset', children: [tab(name)] })),
    },
  });
  show();
  await screen.findByText('"Laps" has failed.');
  screen.getByText('Panel of Runs');
  // Has to come before the click, or Probe would throw again on the retry.
  broken.clear();
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText('Panel of Laps');
});

test.each([
  ['an empty layout', {}],
  ['a layout without tabs', { layout: { type: 'row', children: [] } }],
  ['two tabs with one id', nest(tab('Twin'), tab('Twin'))],
  ['a damaged tab', nest({ type: 'tab', name: {}, component: 'filter' })],
])('%s is told, and the example stands in its place', async (_, model) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  keep(model);
  show();
  await screen.findByText(/The layout "Mine" is empty or damaged/);
  await screen.findByRole('tab', { name: 'KPI' });
  // Until the person changes something, nothing is lost.
  expect(stored().model).toEqual(JSON.parse(JSON.stringify(model)));
});

test('the menu of a tab gives it another panel, by keyboard alone', async () => {
  keep(nest(tab('Empty', '')));
  show();
  const title = await tabNamed('Empty');
  title.focus();
  fireEvent.contextMenu(title);
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Settings' }));
  await userEvent.click(await screen.findByTestId('tab-type'));
  // The search narrows the options, then the arrow and Enter pick one without the mouse. It must
  // be a kind that the mocked registry draws with Probe, or the text awaited at the end wouldn't
  // appear.
  await userEvent.type(await screen.findByPlaceholderText('Search...'), 'Lap Type');
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await userEvent.click(screen.getByRole('button', { name: 'Apply' }));
  await screen.findByText('Panel of Empty');
});

test('a cancelled import leaves nothing behind but the title', async () => {
  keep(nest(tab('Laps')));
  show();
  // Takes the tab's current name, which the import changes from Laps to brake.
  const open = async (name: string) => {
    fireEvent.contextMenu(await tabNamed(name));
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Import/Export Config' }));
  };
  await open('Laps');
  const file = new File([JSON.stringify({ component: 'grid', config: { a: 1 } })], 'brake.temps.json');
  await userEvent.upload(await screen.findByLabelText('Import from json'), file);
  // The open dialog hides the page behind it from the accessibility tree, so the tab is found only
  // with hidden set.
  await screen.findByRole('tab', { name: 'brake', hidden: true });
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }));
  await open('brake');
  // Applying in a newly opened dialog shows that the cancelled content is gone: the component is
  // still filter, not the grid from the file.
  await userEvent.click(await screen.findByRole('button', { name: 'Apply' }));
  expect(stored().model.layout.children[0].children[0]).toMatchObject({ name: 'brake', component: 'filter' });
});

test('a panel that is not set up leads to its settings', async () => {
  // This component has no entry in the mocked registry, so there is no panel to draw for it.
  keep(nest(tab('Old', 'removed-kind')));
  show();
  await userEvent.click(await screen.findByRole('button', { name: 'Settings' }));
  expect(await screen.findByRole('dialog', { name: 'Configure Flex Layout Tab' })).toBeDefined();
});
