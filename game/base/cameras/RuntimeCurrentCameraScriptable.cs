namespace Vantor.RuntimeData;

/// <summary>Holds which view is shown.</summary>
public class RuntimeCurrentCameraScriptable : RuntimeScriptable<RuntimeCameraData>;

/// <summary>Which view is shown.</summary>
public class RuntimeCameraData
{
    public MyCameraType currentCamera = MyCameraType.NONE;
}
