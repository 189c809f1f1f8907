namespace Vantor.RuntimeData;

/// <summary>Container of the places on the screen to which rewards fly, by currency.</summary>
public class RuntimeTopHudScriptable : RuntimeScriptable<TopHudData>;
