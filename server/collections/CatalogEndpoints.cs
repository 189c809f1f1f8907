namespace Vantor.Server;

/// <summary>Handles requests under "catalog/": the item types that the player has ever found, and the rewards for finding many of them.</summary>
public sealed class CatalogEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public CatalogEndpoints(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetCatalogInfo, GetInfo);
        Post<CollectMilestoneRequest>(EndpointType.PostCollectCatalogMilestone, Collect);
    }

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    ResponseGetCatalog GetInfo(Player player, DateTime now) => new()
    {
        catalogSaveData = [.. player.Catalogue.kinds.Values.Select(kind => new CatalogSaveData
        {
            itemConfigId = kind.itemConfigId,
            addedDate = kind.addedDate,
            numLore = Math.Min(kind.numLore, Items.GetItemById(kind.itemConfigId)?.Data.numLore ?? 0),
        })],
        collectedMilestones = player.Catalogue.collectedMilestones,
    };

    /// <summary>Gives the reward of a milestone. Repeated requests change nothing.</summary>
    ResponsePostCollectMilestone Collect(Player player, CollectMilestoneRequest request, DateTime now)
    {
        var milestone = Array.Find(settings.Get<SettingsCatalogScriptable>().Data.milestones, one => one.id == request.milestoneId)
            ?? throw ApiException.NotFound("There is no such milestone");
        var catalogue = player.Catalogue;
        if (!catalogue.collectedMilestones.Contains(milestone.id))
        {
            ApiException.ThrowUnless(SettingsCatalogData.CountDiscovered(catalogue.kinds.Keys, Items) >= milestone.collectedAmount,
                "The player hasn't found enough yet");
            // the reward comes last, because it may contain items that change the catalogue
            catalogue.collectedMilestones.Add(milestone.id);
            if (milestone.rewardsData is { } reward)
                player.Give([reward], settings, now);
        }
        return new() { collectedMilestones = catalogue.collectedMilestones };
    }
}
