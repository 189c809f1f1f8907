namespace Vantor.RuntimeData;

/// <summary>Holds how far one part of the start is; each part has its own.</summary>
public class RuntimeSystemInitializedScriptable : RuntimeScriptable<InitializedSystemData>
{
    public RuntimeSystemInitializedScriptable(string id) => UniqueID = id;
}
