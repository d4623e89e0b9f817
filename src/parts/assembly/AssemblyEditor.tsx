/*
 * Arranges the sections of an assembly page and shares two derived values between them. The car is
 * worked out from the assembly, and from that car comes a possible obstacle to building. The
 * duplicates and the composition both receive the same obstacle, while the tracking panel receives
 * the car's ID.
 */
import { useState } from 'react';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { Panel } from '../frame/Panel.tsx';
import { AssemblyComposition } from './AssemblyComposition.tsx';
import { AssemblyDetailsForm } from './AssemblyDetailsForm.tsx';
import { AssemblyFixTool } from './AssemblyFixTool.tsx';
import { AssemblyTrackingInformation } from './AssemblyTrackingInformation.tsx';
import type { Assembly } from './assembly.ts';
import { DuplicatePartInstancesSection } from './DuplicatePartInstancesSection.tsx';
import { useBuildObstacle } from './useBuildObstacle.ts';
import { useCarOfAssembly } from './useCarOfAssembly.ts';

export function AssemblyEditor({ assembly }: { assembly: Assembly }) {
  // The repair tool is mounted only while disclosed, so its query doesn't run until somebody opens
  // it, and closing it drops the tool's state.
  const [isFixing, setFixing] = useState(false);
  const carID = useCarOfAssembly(assembly);
  // Depends on the car found above, so the two hooks must stay in this order.
  const obstacle = useBuildObstacle(carID);
  return (
    <div className="flex flex-col gap-2">
      <AssemblyDetailsForm assembly={assembly} />
      <DuplicatePartInstancesSection assembly={assembly} obstacle={obstacle} />
      <AssemblyComposition assembly={assembly} obstacle={obstacle} />
      <div className="grid items-start gap-2 xl:grid-cols-2">
        <Panel title="Tracking Information">
          <AssemblyTrackingInformation chassisAssemblyID={carID} chassisSpecID={assembly.chassisSpecID} />
        </Panel>
        <Panel title="Actions">
          <div>
            <ButtonDisclose
              open={isFixing}
              setOpen={setFixing}
              sectionTitle="Fix rogue part instances"
              showConditionalText={false}
            />
          </div>
          {isFixing && <AssemblyFixTool assemblyID={assembly._id} />}
        </Panel>
      </div>
    </div>
  );
}
