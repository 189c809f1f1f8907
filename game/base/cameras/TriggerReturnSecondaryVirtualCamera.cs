namespace Vantor;

/// <summary>Lets a button switch off the secondary camera.</summary>
public class TriggerReturnSecondaryVirtualCamera : Component
{
    public void DoReturnSecondaryVirtualCamera() => HelperCore.ReturnToMainCamera();
}
