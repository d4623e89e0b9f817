import { useId } from 'react';
import { usePlainSettings } from './CustomFormContext.ts';
import type { PlainFrameProps } from './PlainBase.tsx';

/** What every plain control accepts: the frame's settings and the attributes of its element. */
export type PlainControlProps = PlainFrameProps & {
  id?: string;
  name?: string;
  dataTestId?: string;
  'aria-label'?: string;
  /** of a search field: the list that its keys walk through, and the row they are on */
  'aria-controls'?: string;
  'aria-activedescendant'?: string;
};

/** The settings for a control's frame, and what its element tells the form and assistive technology. */
export function usePlainControl<P extends PlainControlProps>(props: P) {
  const settings = usePlainSettings(props);
  const ownId = useId();
  const id = props.id ?? ownId;
  return {
    settings: { ...settings, controlId: id },
    element: {
      id,
      name: props.name,
      'data-testid': props.dataTestId ?? (props.name && `inputformfield-${props.name}`),
      'aria-label': props['aria-label'],
      'aria-controls': props['aria-controls'],
      'aria-activedescendant': props['aria-activedescendant'],
      'aria-required': props.isRequired || undefined,
      'aria-invalid': props.status === 'error' || undefined,
      'aria-description': props.error || props.toolTipText,
    },
  };
}
