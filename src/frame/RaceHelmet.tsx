/** A racing helmet seen from its right side, on the grid of 512 units of the application's own drawings. */
export const RaceHelmet = ({ size = 16, className }: { size?: number; className?: string }) => (
  <svg
    viewBox="0 0 512 512"
    width={size}
    height={size}
    className={className}
    fill="none"
    stroke="currentColor"
    strokeWidth={43}
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden
  >
    <path d="M64 288C64 168 152 80 264 80C368 80 436 144 448 224H296C264 224 248 244 248 272C248 300 264 320 296 320H448L432 392C426 418 408 432 384 432H112C84 432 64 412 64 384Z" />
  </svg>
);
