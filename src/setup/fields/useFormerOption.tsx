import { type Path, valueAt } from '../../api/edits/record-path.ts';
import { type FieldKind, fieldText, writtenText } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

interface FormerOption extends Omit<FieldKind, 'type'> {
  path: Path;
  converter?: { fromServer?: (stored: ServerValue) => ServerValue };
  isOffered: (text: string) => boolean;
  /** The field shows none beside its value. */
  hideUnits?: boolean;
}

/** For a select: what was stored shows, also when the list doesn't have it any more. */
export function useFormerOption({ path, converter, isOffered, hideUnits, ...rest }: FormerOption) {
  const kind = { ...rest, type: 'select' } as const;
  const stored: ServerValue = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, path));
  const shown = converter?.fromServer ? converter.fromServer(stored) : stored;
  const text = fieldText(shown, kind);
  if (!text || isOffered(text)) return null;
  return <option value={text}>{hideUnits ? writtenText(shown, kind) : text}</option>;
}
