namespace Vantor.RuntimeData;

/// <summary>Holds what is on the screen.</summary>
public class RuntimePagesScriptable : RuntimeScriptable<PagesData>;
