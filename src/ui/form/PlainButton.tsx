/*
 * Renders a button either framed by `PlainBase` or, with `skipBase`, as the bare shared `Button`.
 * Both forms take type, click handler, disabled state and accessible name from one `common`
 * object, so they behave alike. A click goes through `usePending`, whose state is joined with the
 * `loading` setting to block the button and show a spinner until the handler's promise settles.
 */
import { type ReactNode, useState } from 'react';
import { isPromise } from '../../domain/guards.ts';
import { Button, Spinner } from '../Button.tsx';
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
  /** of a bare one between fields: Tab passes it */
  isBesideField?: boolean;
  dataTestid?: string;
  /** name of a button without text */
  'aria-label'?: string;
};

/**
 * The trailing `!` makes these paddings important, so they win over a padding set without it.
 */
const sideSpacing = { loose: 'px-10!', normal: 'px-8!', tight: 'px-1.5!', _internal_only_none: 'px-0!' };
const variants = {
  normal: cn(plainBaseClasses.backgroundColor, 'enabled:hover:bg-hover'),
  primary: 'bg-accent-fill text-white enabled:hover:bg-accent-hover',
};

/** True from a click on until the promise that its handler returned has settled. */
function usePending(onClick?: () => unknown) {
  const [pending, setPending] = useState(false);
  // The handler runs first and only its result decides about pending: one that returns no promise
  // causes no render here.
  const click = () => {
    const result = onClick?.();
    if (!isPromise(result)) return;
    setPending(true);
    // `Promise.resolve` also takes a thenable that has no `finally` of its own. A rejection ends
    // the pending state too, so the button can be pressed again after a failure.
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
  // Tested against each empty value instead of by truthiness, so that a child of 0 counts as text.
  const hasText = children !== undefined && children !== null && children !== '';
  // An explicit `aria-label` wins. Without one, a button that has text is named by it, and an icon
  // button by its tooltip, else by its label.
  const common = {
    type: settings.type ?? (onClick ? 'button' : 'submit'),
    onClick: onClick && click,
    disabled: settings.disabled || loading,
    'aria-label': settings['aria-label'] ?? (hasText ? undefined : (settings.toolTipText ?? settings.label)),
    'aria-busy': loading || undefined,
  } as const;

  if (skipBase)
    return (
      <Button
        {...common}
        primary={variant === 'primary'}
        condensed={settings.spacing === 'tight'}
        icon={Glyph}
        isLoading={loading}
        toolTip={settings.error || settings.toolTipText}
        isBesideField={settings.isBesideField}
        testId={settings.dataTestid}
        className={cn(settings.size === 'sm' && 'text-xs', iconAfterChildren && 'flex-row-reverse', settings.className)}
      >
        {children}
      </Button>
    );

  // The spinner takes the place of the icon, on whichever side `iconAfterChildren` puts it.
  const icon = loading ? <Spinner /> : Glyph && <Glyph aria-hidden className="size-3.5 shrink-0" />;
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
      <button
        {...common}
        data-testid={settings.dataTestid}
        className={cn(
          'flex items-center justify-center font-medium whitespace-nowrap',
          hasText ? 'gap-1' : plainBaseClasses.keepHeightWhenNotEmpty,
          variants[variant],
          sideSpacing[settings.spacing],
        )}
      >
        {!iconAfterChildren && icon}
        {children}
        {iconAfterChildren && icon}
      </button>
    </PlainBase>
  );
}
