/*
 * Shows an object of the setup as JSON in a text area and turns the typed text back into a value
 * to save. On the way back the text is parsed and then reduced to its differences from the latest
 * setup, so a save carries only these.
 */
import { isPlainObject } from 'es-toolkit';
import { isSame } from '../../api/edits/record-path.ts';
import type { ServerValue } from '../../domain/values.ts';
import { logger } from '../../frame/base/log.ts';
import { useLatestSetup } from '../runtime/SetupContext.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from './layout-field.ts';

type Fields = Record<string, unknown>;

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    logger.error('error parsing json', error);
    // Text that can't be parsed passes through changesTo as undefined, distinct from the null that
    // stands for no text.
    return undefined;
  }
}

/** Only what is different in the new object, with null for what it lacks: what a colleague changes beside it stays. */
function changesTo(after: unknown, before: unknown): unknown {
  // Lists aren't plain objects, so a changed list is replaced whole.
  if (!isPlainObject(after) || !isPlainObject(before)) return after;
  const [now, old] = [after as Fields, before as Fields];
  const names = new Set([...Object.keys(now), ...Object.keys(old)]);
  const changed = [...names].filter((name) => !isSame(now[name], old[name]));
  if (!changed.length) return after;
  // From { a: 1, b: 2 } to { a: 1, c: 3 } this gives { b: null, c: 3 }. Objects inside are reduced
  // in the same way.
  return Object.fromEntries(changed.map((name) => [name, changesTo(now[name] ?? null, old[name])]));
}

/** What the customer's own simulation is sent beside the setup, as JSON. */
export function CustomSimulationPayloadField({
  fieldKey,
  label,
  rows = 1,
  ...look
}: LayoutFieldProps & { rows?: number }) {
  const latest = useLatestSetup();
  const converter = {
    fromServer: (stored: ServerValue) => (stored === null ? '' : JSON.stringify(stored)),
    toServer(text: ServerValue) {
      if (text === null || text === undefined) return null;
      const parsed = parseJson(String(text));
      // The setup is asked for when the text is converted, not when the field was drawn, so the
      // comparison is with its state at that moment.
      return changesTo(parsed, latest().carSetup?.customSimulationPayload) as ServerValue;
    },
  };
  return (
    <FlexSetupSheetField
      name={fieldKey}
      keepObject="customSimulationPayload"
      type="textarea"
      rows={rows}
      allowMultiUserEdit
      converter={converter}
      backgroundColour={look.backgroundColour}
      textAlign={look.textAlign}
      userCanEdit={look.userCanEdit}
      aria-label={label}
    />
  );
}
