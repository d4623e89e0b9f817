/*
 * Shows that something is loading, either as a turning ring with text or as grey bars in place of
 * the text.
 */
import { clsx } from 'clsx';
import { LoadingDots } from './LoadingDots.tsx';

/**
 * Whole class names, since Tailwind finds classes by reading the source and would miss ones put
 * together at run time.
 */
const rings = { tiny: 'size-3', small: 'size-5', large: 'size-12' };

type LoadingIndicatorProps = {
  text?: string;
  inline?: boolean;
  /**
   * Hidden from sight only: a screen reader still gets the text.
   */
  hideText?: boolean;
  size?: 'tiny' | 'small' | 'large';
};

/**
 * Without a `size` an inline indicator gets the small ring and any other the large one. The text
 * 'Loading...' loses its written dots and shows as 'Loading' with the moving ones.
 */
export const LoadingIndicator = ({
  text = 'Loading',
  inline,
  hideText,
  size = inline ? 'small' : 'large',
}: LoadingIndicatorProps) => (
  <div
    role="status"
    data-testid="loading-indicator"
    className={clsx('flex items-center justify-center gap-2', !inline && 'flex-col')}
  >
    <span
      className={clsx(
        'shrink-0 animate-spin rounded-full border-2 border-line border-t-muted',
        rings[size] ?? rings.large,
      )}
    />
    {hideText ? (
      <span className="sr-only">{text}</span>
    ) : (
      <span className="text-xs font-semibold">
        {/* The dots that move take the place of written ones. */}
        {text.replace(/\.+$/, '')}
        <LoadingDots />
      </span>
    )}
  </div>
);

/** Grey bars that stand where text will be. */
export const SkeletonLoader = () => (
  <div data-testid="skeleton-loader" className="flex max-w-96 animate-pulse flex-col gap-2">
    {['w-3/4', 'w-full', 'w-5/6'].map((width) => (
      <div key={width} className={clsx('h-3 rounded-sm bg-strip', width)} />
    ))}
  </div>
);
