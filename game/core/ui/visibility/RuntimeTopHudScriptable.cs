namespace Vantor.RuntimeData;

/// <summary>Container of the places where the top bar shows currencies.</summary>
public class RuntimeTopHudScriptable : RuntimeScriptable<TopHudData>;
