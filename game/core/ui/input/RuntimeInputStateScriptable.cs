namespace Vantor.RuntimeData;

/// <summary>Container of the <see cref="InputStateData"/>, which counts the locks that keep touches away from the 3D world.</summary>
public class RuntimeInputStateScriptable : RuntimeScriptable<InputStateData>;
