namespace Vantor.RuntimeData;

/// <summary>Container of the input locks.</summary>
public class RuntimeInputStateScriptable : RuntimeScriptable<InputStateData>;
