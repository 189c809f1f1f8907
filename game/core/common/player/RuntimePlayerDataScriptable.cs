namespace Vantor.RuntimeData;

/// <summary>Holds the whole player record.</summary>
public class RuntimePlayerDataScriptable : RuntimeScriptable<PlayerData>;
