/*
 * Warns in the sidebar when this client's version differs from the server's, or from the one the
 * server requires of clients. Both checks compare strings exactly, so a newer version counts as a
 * mismatch just like an older one. Each renders nothing until its query has delivered a version,
 * and otherwise passes its texts to the shared box.
 */
import { useGetVersionQuery } from '../../api/generated/operations/GetVersion.ts';
import { useRequiredClientVersionQuery } from '../../api/generated/operations/RequiredClientVersion.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { version } from '../base/version.ts';
import { deployment } from '../deployment.ts';

type WarningProps = { collapsed: boolean; title: string; required: string; actual: string; download?: boolean };

function Warning({ collapsed, title, required, actual, download }: WarningProps) {
  const requiredText = `Required: ${required}`;
  // The narrow form puts all the text into a tooltip and has no room for the download link.
  if (collapsed)
    return (
      <CustomTooltipWrapper content={[title, requiredText, actual].join('\n')} className="flex justify-center py-1">
        <TriangleAlert size={16} className="text-warning" aria-label={title} />
      </CustomTooltipWrapper>
    );
  return (
    <div
      role="status"
      className="mx-3 mt-1 rounded-sm border border-warning-line bg-warning-soft px-2 py-1 text-2xs text-warning"
    >
      <div>{title}</div>
      <b className="block">{requiredText}</b>
      <div>{actual}</div>
      {download && (
        <a href={deployment.downloadAddress} target="_blank" rel="noreferrer" className="underline">
          Download Latest
        </a>
      )}
    </div>
  );
}

/**
 * Here the client's own version is the required one and the server's is the actual one;
 * ClientVersionWarning has it the other way round.
 */
export function ApiVersionWarning({ collapsed }: { collapsed: boolean }) {
  const server = useGetVersionQuery().data?.version;
  if (!server || server === version) return null;
  return (
    <Warning collapsed={collapsed} title="API Version Mismatch!" required={version} actual={`Server: ${server}`} />
  );
}

export function ClientVersionWarning({ collapsed }: { collapsed: boolean }) {
  const required = useRequiredClientVersionQuery().data?.requiredClientVersion;
  if (!required || required === version) return null;
  return (
    <Warning
      collapsed={collapsed}
      title="Client Version Mismatch!"
      required={required}
      actual={`Current: ${version}`}
      download
    />
  );
}
