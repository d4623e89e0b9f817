/*
 * Lists a map's warnings in yellow and then its errors in red, each list cut off on its own.
 */
import { type levelClasses, WarningMessage } from '../../ui/WarningMessage.tsx';

type Level = keyof typeof levelClasses;

/** A file of another kind has something wrong in each of its thousands of lines. */
const shown = 20;

/**
 * Of 25 texts, the first 20 are shown, followed by "and 5 more". Exactly 20 get no such line.
 */
const Messages = ({ level, texts }: { level: Level; texts: readonly string[] }) => (
  <>
    {texts.slice(0, shown).map((text, index) => (
      <WarningMessage key={index} condensed level={level} text={text} classNames="mx-0 text-left wrap-anywhere" />
    ))}
    {texts.length > shown && <p className="text-muted">and {texts.length - shown} more</p>}
  </>
);

export const TrackMapMessages = ({ warnings, errors }: { warnings: readonly string[]; errors: readonly string[] }) => (
  <div className="flex flex-col items-start gap-1">
    <Messages level="yellow" texts={warnings} />
    <Messages level="red" texts={errors} />
  </div>
);
