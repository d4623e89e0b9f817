import { useIsForPaper } from '../ui/drawEverything.ts';

/** px that a sheet in landscape has between its margins, less what stands above a workspace. */
const SHEET = { width: 1010, height: 620 };

/** Paper gives tabs no room of their own, so they keep that of the screen, as large as it fits one sheet. */
export function keepRoomOnPaper(frame: HTMLElement | null) {
  if (!frame) return;
  return useIsForPaper.subscribe((isForPaper) => {
    const { offsetWidth: width, offsetHeight: height } = frame;
    const zoom = Math.min(SHEET.width / width, SHEET.height / height);
    const room = { width: `${width}px`, minHeight: `${height}px`, zoom: `${zoom}` };
    Object.assign(frame.style, isForPaper ? room : { width: '', minHeight: '', zoom: '' });
  });
}
