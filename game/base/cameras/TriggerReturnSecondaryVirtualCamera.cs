namespace Vantor;

/// <summary>Lets a layout's button take the secondary camera away.</summary>
public class TriggerReturnSecondaryVirtualCamera : Component
{
    public void DoReturnSecondaryVirtualCamera() => Send(new TriggerChangeSecondaryVirtualCamera());
}
