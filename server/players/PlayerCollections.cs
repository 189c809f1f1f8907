namespace Vantor.Server;

/// <summary>How far a player is with every collection that he has begun.</summary>
[PlayerRecord("PlayerCollections")]
public sealed class PlayerCollections
{
    public List<CollectionSaveData> collections = [];

    public int GetTimesCompleted(string collectionId) => collections.Find(one => one.collectionId == collectionId)?.timesCompleted ?? 0;
}
