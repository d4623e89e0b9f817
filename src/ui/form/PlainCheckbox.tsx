import type { Ref } from 'react';
import { cn } from '../cn.ts';
import { Tick } from '../Tick.tsx';
import { PlainBase } from './PlainBase.tsx';
import { type PlainControlProps, usePlainControl } from './usePlainControl.ts';

export type PlainCheckboxProps = PlainControlProps & {
  ref?: Ref<HTMLInputElement>;
  value?: boolean;
  onChange?: (checked: boolean) => void;
  onBlur?: () => void;
};

/** Below its label a square as high as the other controls of its size, so that a row of them lines up. */
const sides = {
  normal: { loose: 'size-7.5', normal: 'size-6.5', tight: 'size-5.5', _internal_only_none: 'size-3.5' },
  sm: { loose: 'size-7', normal: 'size-6', tight: 'size-5', _internal_only_none: 'size-3' },
};

export function PlainCheckbox({ value = false, ...props }: PlainCheckboxProps) {
  const { settings, element } = usePlainControl(props);
  const blocked = settings.disabled || settings.loading;
  const isBeside = !!settings.labelPosition && settings.labelPosition !== 'above';
  return (
    <PlainBase
      {...settings}
      // A box has no text whose line a label beside it could share.
      className={cn(isBeside && 'items-center', props.className)}
      inputWrapperClassName={cn(
        'w-fit',
        // Nothing but its edge shows an empty box.
        !value &&
          (settings.status ?? 'normal') === 'normal' &&
          (blocked || props.readOnly ? 'border-off' : 'border-muted'),
        props.inputWrapperClassName,
      )}
    >
      <span
        className={cn(
          'relative flex-none! p-0!',
          sides[settings.size][isBeside ? '_internal_only_none' : settings.spacing],
        )}
      >
        <input
          {...element}
          ref={props.ref}
          type="checkbox"
          checked={value}
          disabled={blocked || props.readOnly}
          onChange={() => props.onChange?.(!value)}
          onBlur={() => props.onBlur?.()}
          className={cn('absolute inset-0 appearance-none outline-none', value && !blocked && 'bg-accent-fill')}
        />
        {value && <Tick className={blocked ? 'text-muted' : 'text-white'} />}
      </span>
    </PlainBase>
  );
}
