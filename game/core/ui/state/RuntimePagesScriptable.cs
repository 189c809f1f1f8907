namespace Vantor.RuntimeData;

/// <summary>Container of the open pages and popups.</summary>
public class RuntimePagesScriptable : RuntimeScriptable<PagesData>;
