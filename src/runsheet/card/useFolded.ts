import { useState } from 'react';

/** A fold that goes its own way, until the page around it folds or unfolds everything. */
export function useFolded(fromOutside: boolean) {
  const [state, setState] = useState({ fromOutside, isFolded: fromOutside });
  if (state.fromOutside !== fromOutside) setState({ fromOutside, isFolded: fromOutside });
  return { isFolded: state.isFolded, setIsFolded: (isFolded: boolean) => setState({ fromOutside, isFolded }) };
}
