namespace Vantor.Server;

/// <summary>How far a player is with every collection that he has begun.</summary>
[PlayerRecord("PlayerCollections")]
public sealed class PlayerCollections
{
    public List<CollectionSaveData> collections = [];

    /// <summary>Who looks for missing items, or did last.</summary>
    public RuntimeScoutDataOld scout = new();

    public CollectionSaveData? Find(string collectionId) => collections.Find(one => one.collectionId == collectionId);

    public int GetTimesCompleted(string collectionId) => Find(collectionId)?.timesCompleted ?? 0;
}
