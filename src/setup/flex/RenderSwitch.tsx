/*
 * Chooses the control for one layout item: the first entry of fieldKinds that accepts the field
 * key supplies the view, and the layout's switches are handed through to it. Inside a
 * LayoutPreview the preview's own Field is drawn instead, before a kind is looked up.
 */
import { useContext } from 'react';
import { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { canEditLayoutItem } from '../runtime/setup-rights.ts';
import { fieldKinds } from './field-kinds.ts';
import { LayoutPreview } from './LayoutPreview.ts';
import { type LayoutItem, type LayoutSwitches, textAlignOf } from './layout-field.ts';

/**
 * "front left" of "frontLeft.aCamber" and of "spec.5f.adjustables.0.FRONT_LEFT", since the fields of a row share its label.
 */
function placeOf(fieldKey: string) {
  // The dot must follow at once: "front.hRide" gives "front", while a key without such a start
  // falls through to the search of its steps.
  const [corner] = /^(?:front|rear)(?:Left|Right)?(?=\.)/.exec(fieldKey) ?? [];
  if (corner) return corner.replace(/[A-Z]/, (letter) => ` ${letter.toLowerCase()}`);
  // SINGLE is passed over, so a value without a corner keeps the bare label.
  const location = fieldKey.split('.').find((step) => step !== 'SINGLE' && Object.hasOwn(EnumReadingLocation, step));
  return location?.replaceAll('_', ' ').toLowerCase();
}

interface RenderSwitchProps extends LayoutSwitches {
  item: LayoutItem;
  /** The text before it. */
  label?: string | null;
  showInline?: boolean;
}

/** The control of one item of a layout. */
export function RenderSwitch({ item, label, ...switches }: RenderSwitchProps) {
  // An empty colour and 0 decimals both reach the view as undefined, the same as when they aren't
  // set.
  const { backgroundColor, decimals } = item;
  const fieldKey = item.fieldKey ?? '';
  const mayEditSetup = useSetupFlexContext((view) => view.userCanEdit);
  const preview = useContext(LayoutPreview);
  if (preview) return <preview.Field item={item} />;
  const kind = fieldKinds.find(({ matches }) => matches(fieldKey));
  if (!kind || !fieldKey) return null;
  return (
    <kind.View
      {...switches}
      fieldKey={fieldKey}
      label={label ? [label, placeOf(fieldKey)].filter(Boolean).join(' ') : fieldKey}
      userCanEdit={mayEditSetup && canEditLayoutItem(item) && !kind.isReadOnly}
      backgroundColour={backgroundColor || undefined}
      textAlign={textAlignOf(item)}
      decimals={decimals || undefined}
    />
  );
}
