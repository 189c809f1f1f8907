using System.Collections;
using Engine;

namespace Vantor.Trigger;

public class TimeTrigger : RoutineTrigger<TimeTriggerSettings>
{
    protected override IEnumerator Wait()
    {
        yield return new WaitSeconds(triggerSettings.time);
    }
}
