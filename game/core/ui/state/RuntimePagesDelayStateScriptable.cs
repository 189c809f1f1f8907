namespace Vantor.RuntimeData;

/// <summary>Holds whether the screen has just changed.</summary>
public class RuntimePagesDelayStateScriptable : RuntimeScriptable<PagesDelayStateData>;
