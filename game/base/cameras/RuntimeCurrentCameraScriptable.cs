namespace Vantor.RuntimeData;

/// <summary>Holds which view of the scene the player sees now.</summary>
public class RuntimeCurrentCameraScriptable : RuntimeScriptable<RuntimeCameraData>;

/// <summary>The view of the scene that the player sees now.</summary>
public class RuntimeCameraData
{
    public MyCameraType currentCamera = MyCameraType.NONE;
}
