/*
 * Draws one stored login as a wide button that switches to it, with a separate button that removes
 * it. The login in use can be neither pressed nor removed here.
 */
import { simpleServerAdress } from '../../api/endpoints.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Trash2 } from '../../ui/icons.ts';
import type { StoredLogin } from '../storedLogins.ts';

type StoredLoginRowProps = { login: StoredLogin; isActive: boolean; use: () => void; remove: () => void };

export function StoredLoginRow({ login, isActive, use, remove }: StoredLoginRowProps) {
  // An empty token shows "Signed out", but the row stays clickable: `use` then lets the parent ask
  // for the password. The parent counts no login without a token as active, so the two labels
  // don't meet.
  const { serverAddress, username, token } = login;
  return (
    <div className="flex items-center gap-2 pr-2 has-[button:enabled:hover]:bg-hover">
      <button
        type="button"
        title={serverAddress}
        disabled={isActive}
        onClick={use}
        className="flex min-w-0 flex-1 items-center gap-3 px-3 py-2 text-left outline-offset-[-2px]"
      >
        <span className="w-14 shrink-0 text-center text-2xs font-semibold">
          {isActive && <span className="rounded-sm bg-success-fill px-1.5 text-white">ACTIVE</span>}
          {!token && <span className="text-muted">Signed out</span>}
        </span>
        <span className="min-w-0">
          <span className="block truncate text-lg text-strong">{simpleServerAdress(serverAddress)}</span>
          <b className="block truncate font-semibold">{username}</b>
        </span>
      </button>
      {!isActive && <IconButton icon={Trash2} label={`Remove ${username}`} onClick={remove} />}
    </div>
  );
}
