namespace Vantor.RuntimeData;

/// <summary>Container that tells whether a page or popup has just changed.</summary>
public class RuntimePagesDelayStateScriptable : RuntimeScriptable<PagesDelayStateData>;
