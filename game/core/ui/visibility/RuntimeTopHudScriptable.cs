namespace Vantor.RuntimeData;

/// <summary>Container of the objects that show the player's currencies in the top bar.</summary>
public class RuntimeTopHudScriptable : RuntimeScriptable<TopHudData>;
