/** Three dots that light one after the other, behind the text of what is being loaded. */
export const LoadingDots = () =>
  [100, 300, 500].map((delay) => (
    <span key={delay} className="animate-pulse" style={{ animationDuration: '1s', animationDelay: `${delay}ms` }}>
      .
    </span>
  ));
