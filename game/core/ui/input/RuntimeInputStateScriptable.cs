namespace Vantor.RuntimeData;

/// <summary>Holds the input locks.</summary>
public class RuntimeInputStateScriptable : RuntimeScriptable<InputStateData>;
