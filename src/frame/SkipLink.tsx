import { useHref, useLocation } from 'react-router';

function skip() {
  const screen = document.querySelector('main');
  screen?.focus();
  screen?.scrollTo({ top: 0 });
}

/** The first thing that Tab reaches, before the menu and its many entries. Its address is the one that is open already. */
export function SkipLink() {
  const address = useHref(useLocation());
  return (
    <a
      data-testid="skip-link"
      href={address}
      onClick={skip}
      className="absolute top-2 left-2 z-50 -translate-y-20 border border-line bg-raised px-3 py-2 font-medium text-accent shadow-float focus:translate-y-0 print:hidden"
    >
      Skip to content
    </a>
  );
}
