namespace Vantor.Server;

/// <summary>The player's progress with each collection that was started.</summary>
[PlayerRecord("PlayerCollections")]
public sealed class CollectionsRecord
{
    public List<CollectionSaveData> collections = [];

    /// <summary>The scout who looks for missing items. This data stays after the search has ended.</summary>
    public RuntimeScoutDataOld scout = new();

    public CollectionSaveData? FindCollection(string collectionId) => collections.Find(one => one.collectionId == collectionId);

    public int GetTimesCompleted(string collectionId) => FindCollection(collectionId)?.timesCompleted ?? 0;
}
