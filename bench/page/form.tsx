// Forms of one and of 100 fields, and a tree with thousands of open items.
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { useForm } from 'react-hook-form';
import '../../src/ui/tokens.css';
import { CustomForm } from '../../src/ui/form/CustomForm.tsx';
import { SelectFieldSingle } from '../../src/ui/form/SelectField.tsx';
import { TextField } from '../../src/ui/form/TextField.tsx';
import { TreeView } from '../../src/ui/form/TreeView.tsx';

const options = Array.from({ length: 200 }, (_, i) => ({ label: `Part ${i}`, value: `${i}` }));

function Form({ fields }: { fields: number }) {
  const { control } = useForm({ defaultValues: { notes: Array(fields).fill('') as string[] }, mode: 'all' });
  return (
    <CustomForm className="grid grid-cols-4 gap-2">
      {Array.from({ length: fields }, (_, i) => {
        const field = { control, name: `notes.${i}`, label: `Note ${i}` } as const;
        // With 100 fields, 25 are selects and 75 are texts. A form of one field has only a text.
        return i % 4 === 3 ? (
          <SelectFieldSingle key={i} {...field} options={options} />
        ) : (
          <TextField key={i} {...field} />
        );
      })}
    </CustomForm>
  );
}

/**
 * 100 events with 50 runs each, which makes 5,100 items when all events are open.
 */
const season = Array.from({ length: 100 }, (_, event) => ({
  label: `Event ${event}`,
  value: `${event}`,
  children: Array.from({ length: 50 }, (_, run) => ({ label: `Run ${run}`, value: `${event}-${run}` })),
}));
const events = season.map((event) => event.value);

function open(draw: (root: Root) => void) {
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  const start = performance.now();
  // A plain `render` only schedules the work, and the clock would stop before anything is drawn.
  // `flushSync` returns when the elements are in the document.
  flushSync(() => draw(root));
  // Asking for the size forces the browser to compute styles and layout now, within the measured
  // time. Painting isn't part of it.
  place.getBoundingClientRect();
  const taken = performance.now() - start;
  const close = () => {
    root.unmount();
    place.remove();
  };
  return { place, taken, close };
}

/**
 * React keeps track of an input's value through a property on the element itself. The setter of
 * the prototype goes past it, so React sees the following event as a change; after a plain
 * assignment it would ignore the event.
 */
const setText = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;

const measures = {
  openForm() {
    const { taken, close } = open((root) => root.render(<Form fields={100} />));
    close();
    return taken;
  },
  openTree() {
    const { taken, close } = open((root) =>
      root.render(<TreeView data={season} initiallyOpenNodes={events} isAlwaysOpen />),
    );
    close();
    return taken;
  },
  /** The mean of 100 keystrokes, since one is shorter than the clock's step. */
  type(fields: number) {
    const { place, close } = open((root) => root.render(<Form fields={fields} />));
    const input = place.querySelector('input') as HTMLInputElement;
    const start = performance.now();
    // The text grows from 1 to 100 letters, so every key is a real change.
    for (let key = 1; key <= 100; key++) {
      setText?.call(input, 'x'.repeat(key));
      flushSync(() => input.dispatchEvent(new InputEvent('input', { bubbles: true })));
    }
    const taken = performance.now() - start;
    close();
    return taken / 100;
  },
};

declare global {
  interface Window {
    /** All in ms. */
    forms: typeof measures;
  }
}
window.forms = measures;
