namespace Vantor.RuntimeData;

/// <summary>Container for the number of input locks that are active for each reason.</summary>
public class RuntimeLockInputsScriptable : RuntimeScriptable<RuntimeLockInputsScriptableData>;
