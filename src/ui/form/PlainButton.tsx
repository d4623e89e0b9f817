import { type ReactNode, useState } from 'react';
import { isPromise } from '../../domain/guards.ts';
import { Spinner } from '../Button.tsx';
import { cn } from '../cn.ts';
import type { LucideIcon } from '../icons.ts';
import { usePlainSettings } from './CustomFormContext.ts';
import { PlainBase, type PlainFrameProps } from './PlainBase.tsx';
import { plainBaseClasses } from './plainBaseClasses.ts';

type PlainButtonProps = PlainFrameProps & {
  children?: ReactNode;
  /** While a returned promise is pending the button turns and can't be pressed again. */
  onClick?: () => unknown;
  /** "button" with `onClick`, else "submit" */
  type?: 'button' | 'submit';
  faIcon?: LucideIcon;
  iconAfterChildren?: boolean;
  variant?: 'normal' | 'primary';
  /** the bare button, to stand with others in one frame */
  skipBase?: boolean;
  dataTestid?: string;
  /** name of a button without text */
  'aria-label'?: string;
};

const sideSpacing = { loose: 'px-10!', normal: 'px-8!', tight: 'px-1.5!', _internal_only_none: 'px-0!' };
const variants = {
  normal: cn(plainBaseClasses.backgroundColor, 'enabled:hover:bg-hover'),
  primary: 'bg-accent-fill text-white enabled:hover:bg-accent-hover',
};

/** True from a click on until the promise that its handler returned has settled. */
function usePending(onClick?: () => unknown) {
  const [pending, setPending] = useState(false);
  const click = () => {
    const result = onClick?.();
    if (!isPromise(result)) return;
    setPending(true);
    void Promise.resolve(result).finally(() => setPending(false));
  };
  return [pending, click] as const;
}

export function PlainButton(props: PlainButtonProps) {
  const {
    children,
    onClick,
    faIcon: Glyph,
    iconAfterChildren,
    variant = 'normal',
    skipBase,
    ...settings
  } = usePlainSettings(props);
  const [pending, click] = usePending(onClick);
  const loading = settings.loading || pending;
  const icon = loading ? <Spinner /> : Glyph && <Glyph aria-hidden className="size-3.5 shrink-0" />;
  const hasText = children !== undefined && children !== null && children !== '';

  const button = (
    <button
      type={settings.type ?? (onClick ? 'button' : 'submit')}
      onClick={onClick && click}
      disabled={settings.disabled || loading}
      data-testid={settings.dataTestid}
      aria-label={settings['aria-label'] ?? (hasText ? undefined : (settings.toolTipText ?? settings.label))}
      aria-busy={loading || undefined}
      className={cn(
        'flex items-center justify-center font-medium whitespace-nowrap',
        hasText ? 'gap-1' : plainBaseClasses.keepHeightWhenNotEmpty,
        variants[variant],
        skipBase && [
          'rounded-sm border focus-visible:outline-2',
          variant === 'primary' ? 'border-accent-fill' : plainBaseClasses.borderColor,
          plainBaseClasses.size[settings.size],
          plainBaseClasses.spacing[settings.spacing],
          settings.disabled && 'opacity-60',
        ],
        !skipBase && sideSpacing[settings.spacing],
      )}
    >
      {!iconAfterChildren && icon}
      {children}
      {iconAfterChildren && icon}
    </button>
  );
  if (skipBase) return button;
  return (
    <PlainBase
      {...settings}
      controlId={null}
      loading={loading}
      inputWrapperClassName={cn(
        variant === 'primary' && !settings.status && 'border-accent-fill',
        settings.inputWrapperClassName,
      )}
    >
      {button}
    </PlainBase>
  );
}
