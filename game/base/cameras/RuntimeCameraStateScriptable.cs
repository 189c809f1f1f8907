namespace Vantor.RuntimeData;

/// <summary>Holds the state of the camera over the city or the map.</summary>
public class RuntimeCameraStateScriptable : RuntimeScriptable<RuntimeCityCameraData>;
