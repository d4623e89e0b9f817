/*
 * Holds the chosen theme in React state, in the settings and on the document's root element. The
 * stored choice is read once, when the module loads, and is the start value of the provider. A
 * toggle updates all three places; mounting the provider colours nothing by itself.
 */
import { createContext, type ReactNode, use, useCallback, useMemo, useState } from 'react';
import { config_default } from './settings.ts';

export type Theme = 'system' | 'light' | 'dark';

/**
 * For `system` the browser is asked at the moment of the call.
 */
export const isDarkTheme = (theme: Theme) =>
  theme === 'system' ? matchMedia('(prefers-color-scheme: dark)').matches : theme !== 'light';

/** Gives the whole document the colours of the theme. */
export function applyTheme(theme: Theme) {
  const [now, before] = isDarkTheme(theme) ? ['dark', 'light'] : ['light', 'dark'];
  const root = document.documentElement;
  // Both classes must never stand together, or the rules of both themes would apply.
  root.classList.remove(before);
  root.classList.add(now);
  root.dataset.theme = now;
  root.style.colorScheme = now;
}

const storedTheme: Theme = config_default.get('interface.theme');

interface ThemeState {
  isDarkMode: boolean;
  theme: Theme;
  /** Without a theme it changes between light and dark. */
  toggleTheme: (theme?: Theme) => void;
}

const ThemeContext = createContext<ThemeState>({
  isDarkMode: isDarkTheme(storedTheme),
  theme: storedTheme,
  toggleTheme() {},
});

export const useThemeContext = () => use(ThemeContext);

export function ThemeContextProvider({ children }: { children: ReactNode }) {
  const [theme, setTheme] = useState(storedTheme);
  const isDarkMode = isDarkTheme(theme);

  // The default leaves `system` behind: shown dark, it becomes an explicit `light`.
  const toggleTheme = useCallback(
    (chosen: Theme = isDarkMode ? 'light' : 'dark') => {
      applyTheme(chosen);
      config_default.set('interface.theme', chosen);
      setTheme(chosen);
    },
    [isDarkMode],
  );
  const state = useMemo(() => ({ isDarkMode, theme, toggleTheme }), [isDarkMode, theme, toggleTheme]);
  return <ThemeContext value={state}>{children}</ThemeContext>;
}
