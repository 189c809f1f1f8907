namespace Vantor.RuntimeData;

/// <summary>How far one player is with his collections.</summary>
public class RuntimeCollectionScriptableData
{
    public List<CollectionSaveData> collectionsSaveData = [];
}

public class RuntimeCollectionsScriptable : BaseScriptableObject, IRuntimeScriptable
{
    /// <summary>Of the player whose city is in view.</summary>
    public RuntimeCollectionScriptableData CurrentData { get; private set; } = new();

    public void ResetScriptable() => CurrentData = new();
}
