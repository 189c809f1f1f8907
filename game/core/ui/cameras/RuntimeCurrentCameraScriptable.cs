namespace Vantor.RuntimeData;

/// <summary>Holds which view is shown.</summary>
public class RuntimeCurrentCameraScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public RuntimeCameraData Data = new();

    public void ResetScriptable() => Data = new();
}

/// <summary>Which view is shown.</summary>
public class RuntimeCameraData
{
    public MyCameraType currentCamera = MyCameraType.NONE;
}
