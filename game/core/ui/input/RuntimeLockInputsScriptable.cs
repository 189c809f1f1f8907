namespace Vantor.RuntimeData;

/// <summary>Holds the locks that are counted by their reason.</summary>
public class RuntimeLockInputsScriptable : RuntimeScriptable<RuntimeLockInputsScriptableData>;
