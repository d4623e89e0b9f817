/** May a run be deleted, and what is said about it? Laps of a running session would only come back. */
export function deleteGuard({ isTimed, isSessionActive }: { isTimed: boolean; isSessionActive: boolean }) {
  if (isTimed && isSessionActive) {
    const message =
      'This runsheet is currently part of an active Lap Time Service session. You cannot delete it until the session is over.';
    return { disabled: true, message };
  }
  const message = isTimed
    ? 'This runsheet was part of a Lap Time Service session. Are you sure you want to delete it?'
    : 'Are you sure you want to delete this runsheet?';
  return { disabled: false, message };
}
