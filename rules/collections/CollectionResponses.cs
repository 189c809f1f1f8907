namespace Vantor.Web;

public class ResponseCollections : GameResponseBase
{
    public ResponseCollectionsArray collectionData = new();
}

public class ResponseCollectionsArray
{
    public CollectionSaveData[] collections = [];
    public RuntimeScoutDataOld? scout;
}

public class ResponsePostAddItem : GameResponseBase
{
    public CollectionSaveData collectionData = new();
}

/// <summary>The answer to collecting the reward of a collection. The rewards in collectionData are the ones that the player has received.</summary>
public class ResponsePostCollectReward : GameResponseBase
{
    public CollectionSaveData collectionData = new();
}

public class ResponsePostBuyScout : GameResponseBase
{
    public RuntimeScoutDataOld? scout;
}

public class ResponseGetCatalog : GameResponseBase
{
    public CatalogSaveData[]? catalogSaveData;
    public List<string> collectedMilestones = [];
}

public class ResponsePostCollectMilestone : GameResponseBase
{
    public List<string> collectedMilestones = [];
}
