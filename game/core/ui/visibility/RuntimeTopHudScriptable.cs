namespace Vantor.RuntimeData;

/// <summary>Holds where the currencies are shown.</summary>
public class RuntimeTopHudScriptable : RuntimeScriptable<TopHudData>;
