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

/// <summary>Its rewards are those that were granted.</summary>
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
