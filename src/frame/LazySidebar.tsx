import { lazily } from '../ui/lazily.tsx';

/** The login page does without it, and starts loading it while the server looks at the password. */
export const LazySidebar = lazily(() => import('./sidebar/Sidebar.tsx'), 'Sidebar', null);
