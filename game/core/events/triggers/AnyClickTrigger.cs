using System.Collections;
using Engine;

namespace Vantor.Trigger;

public class AnyClickTrigger : RoutineTrigger<AnyClickTriggerSettings>
{
    protected override IEnumerator Wait() => HelperCore.CheckAnyClick(null, triggerAudio: true);
}
