namespace Vantor.RuntimeData;

/// <summary>Holds which view is shown.</summary>
public class RuntimeCurrentCameraScriptable : RuntimeScriptable<RuntimeCameraData>;

/// <summary>The view that is shown now.</summary>
public class RuntimeCameraData
{
    public MyCameraType currentCamera = MyCameraType.NONE;
}
