import { useEffect, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';

/** A comment that was written before its issue was stored, on the way to the issue's own page. */
export interface CommentHandover {
  comment: string;
  /** Asks at once what is to become of it. */
  isAsked?: boolean;
}

/** Taken once: after a reload, nothing is written there any more. */
export function useCommentHandover(): CommentHandover {
  const { state, pathname } = useLocation();
  const navigate = useNavigate();
  const [handover] = useState<CommentHandover>(() => ({ comment: '', ...state }));
  const isGiven = !!state?.comment;
  useEffect(() => {
    if (isGiven) void navigate(pathname, { replace: true });
  }, [isGiven, navigate, pathname]);
  return handover;
}
