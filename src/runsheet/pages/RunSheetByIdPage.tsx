import { useParams } from 'react-router';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { RunSheet } from '../card/RunSheet.tsx';

/** One run sheet by itself, whatever is selected elsewhere. */
export function RunSheetByIdPage() {
  const { id } = useParams();
  return (
    id && (
      <>
        <HiddenHeading />
        <RunSheet key={id} runSheetID={id} />
      </>
    )
  );
}
