namespace Vantor.RuntimeData;

/// <summary>Container of the input locks that are counted by reason.</summary>
public class RuntimeLockInputsScriptable : RuntimeScriptable<RuntimeLockInputsScriptableData>;
