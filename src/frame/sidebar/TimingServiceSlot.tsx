import { useGetTimingServiceStatusQuery } from '../../api/generated/operations/GetTimingServiceStatus.ts';
import { InitializeTimingServiceStatusButton } from '../timing/InitializeTimingServiceStatusButton.tsx';
import { TimingServiceStatusIndicator } from '../timing/TimingServiceStatusIndicator.tsx';

export function TimingServiceSlot({ collapsed }: { collapsed: boolean }) {
  const { data, isLoading } = useGetTimingServiceStatusQuery({});
  // While it loads, too: a button that comes and goes again would be pressed by accident.
  if (data || isLoading) return <TimingServiceStatusIndicator collapsed={collapsed} />;
  return <InitializeTimingServiceStatusButton collapsed={collapsed} />;
}
