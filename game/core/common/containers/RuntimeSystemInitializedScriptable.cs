namespace Vantor.RuntimeData;

/// <summary>Container for the start-up progress of one system.</summary>
public class RuntimeSystemInitializedScriptable : RuntimeScriptable<InitializedSystemData>
{
    public RuntimeSystemInitializedScriptable(string id) => UniqueID = id;
}
