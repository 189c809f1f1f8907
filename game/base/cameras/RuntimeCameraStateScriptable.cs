namespace Vantor.RuntimeData;

/// <summary>Holds what the camera over the city or the map is doing.</summary>
public class RuntimeCameraStateScriptable : RuntimeScriptable<RuntimeCityCameraData>;
