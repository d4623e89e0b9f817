/*
 * Offers the theme choices and applies a pick through the theme context; no form field is
 * involved, so it doesn't wait for the profile's save.
 */
import { type Theme, useThemeContext } from '../frame/base/theme.tsx';
import { ChoiceButtons } from '../ui/ChoiceButtons.tsx';

const themes: { value: Theme; label: string }[] = [
  { value: 'light', label: 'Light' },
  { value: 'dark', label: 'Dark' },
  { value: 'system', label: 'System' },
];

export function ThemeChooser() {
  // `toggleTheme` is given the chosen value, so it sets a theme rather than flipping between two.
  const { theme, toggleTheme } = useThemeContext();
  return (
    <>
      <h3 className="text-xs text-muted">Theme</h3>
      <ChoiceButtons label="Choose a theme option" choices={themes} value={theme} onChange={toggleTheme} />
    </>
  );
}
