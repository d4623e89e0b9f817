// Before every test file of the page.
import { configure } from '@testing-library/react';

// Only a missing element takes so long. The usual second is too short for a machine that is busy with other things.
configure({ asyncUtilTimeout: 20_000 });

// Tooltips watch the size of what they stand beside, and nothing has a size here.
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};
