/** Hands a file's content to the browser's downloads. */
export function downloadFile(name: string, content: BlobPart, type = 'text/plain') {
  const address = URL.createObjectURL(new Blob([content], { type }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
  // Not at once: a browser may still be reading.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
