/*
 * Renders the search field for the path of an element. The text is the form value itself: each
 * change is written to the form at once, and picking a suggestion merely fills the text in. A path
 * that isn't among the suggestions is therefore kept as typed.
 */
import { Autocomplete } from '@base-ui/react/autocomplete';
import { cn } from '../../ui/cn.ts';
import { popup, popupItem } from '../../ui/FloatingPopup.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { selectableSetupPaths } from './selectableSetupPaths.ts';

/**
 * Capitals count, as they do in the paths: "dSpring" finds setup.front.spring.dSpring, "dspring"
 * doesn't.
 */
const contains = (path: string, typed: string) => path.includes(typed);

/** A path of the setup: typed as it is, or taken from those that contain what is typed. */
export function SetupPathSearchInput({ name }: { name: string }) {
  const { value, onChange, onBlur } = useStatefulField(name);
  return (
    <Autocomplete.Root items={selectableSetupPaths} value={value ?? ''} onValueChange={onChange} filter={contains}>
      <Autocomplete.Input
        render={<StyledInput label="Element" labelClassName="sr-only" canFail />}
        onBlur={onBlur}
        placeholder="Search..."
        required
      />
      <Autocomplete.Portal>
        <Autocomplete.Positioner align="start" sideOffset={5} className="z-60">
          <Autocomplete.Popup
            className={cn(popup, 'max-h-60 min-w-(--anchor-width) overflow-y-auto data-empty:hidden')}
          >
            <Autocomplete.List>
              {(path: string) => (
                <Autocomplete.Item key={path} value={path} className={popupItem}>
                  {path}
                </Autocomplete.Item>
              )}
            </Autocomplete.List>
          </Autocomplete.Popup>
        </Autocomplete.Positioner>
      </Autocomplete.Portal>
    </Autocomplete.Root>
  );
}
