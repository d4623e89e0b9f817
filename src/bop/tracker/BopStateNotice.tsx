import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { PanelLoading } from '../../workspace/panel-notices.tsx';

/** In place of what is still being read, or couldn't be */
export const BopStateNotice = ({ isError, text }: { isError: boolean; text: string }) =>
  isError ? (
    <div className="flex h-full items-center p-4">
      <WarningMessage text={text} />
    </div>
  ) : (
    <PanelLoading />
  );
