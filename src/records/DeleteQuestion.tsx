type DeleteQuestionProps = {
  /** "race series" */
  what: string;
  name?: string | null;
  quote?: string;
  /** Said first, as a warning. */
  heading?: string | false;
};

/** The question before a record of the championship goes, with its name large enough to be read. */
export const DeleteQuestion = ({ what, name, quote = "'", heading }: DeleteQuestionProps) => (
  <>
    {heading && <p className="mb-2 font-semibold text-warning">{heading}</p>}
    <p>{name ? `Are you sure you wish delete the ${what}:` : `Are you sure you wish delete this ${what}`}</p>
    <p className="mt-1 text-lg break-words text-strong">{name ? `${quote}${name.toUpperCase()}${quote}?` : '?'}</p>
  </>
);
