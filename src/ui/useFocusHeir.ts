import { useLayoutEffect, useRef } from 'react';

/** For a control that comes and goes. When it goes with the focus, the button with the ref that this gives takes it. */
export function useFocusHeir(isThere: boolean) {
  const heir = useRef<HTMLButtonElement>(null);
  const wasThere = useRef(isThere);
  useLayoutEffect(() => {
    if (wasThere.current && !isThere && document.activeElement === document.body) heir.current?.focus();
    wasThere.current = isThere;
  }, [isThere]);
  return heir;
}
