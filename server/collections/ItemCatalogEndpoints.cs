namespace Vantor.Server;

/// <summary>Handles requests under "catalog/": the item types that the player has ever found, and the rewards for finding many types.</summary>
public sealed class ItemCatalogEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public ItemCatalogEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetCatalogInfo, GetCatalog);
        MapPost<CollectCatalogRewardRequest>(EndpointType.PostCollectCatalogMilestone, CollectMilestone);
    }

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    ResponseGetCatalog GetCatalog(Player player, DateTime now)
    {
        var catalog = player.DiscoveredItemCatalog;
        return new()
        {
            catalogSaveData = [.. catalog.kinds.Values.Select(CreateClientData)],
            collectedMilestones = catalog.collectedMilestones,
        };
    }

    /// <summary>Returns a catalog entry for the client. The player's record counts a story for each received item, even if the item type has fewer
    /// stories.</summary>
    CatalogSaveData CreateClientData(CatalogSaveData entry)
    {
        var existingStories = Items.GetItemById(entry.itemConfigId)?.Data.numLore ?? 0;
        return new()
        {
            itemConfigId = entry.itemConfigId,
            addedDate = entry.addedDate,
            numLore = Math.Min(entry.numLore, existingStories),
        };
    }

    /// <summary>Gives the reward of a milestone. Repeated requests change nothing.</summary>
    ResponsePostCollectMilestone CollectMilestone(Player player, CollectCatalogRewardRequest request, DateTime now)
    {
        var milestone = Array.Find(settings.Get<SettingsCatalogScriptable>().Data.milestones, candidate => candidate.id == request.milestoneId)
            ?? throw ApiException.NotFound("There is no such milestone");
        var catalog = player.DiscoveredItemCatalog;
        if (!catalog.collectedMilestones.Contains(milestone.id))
        {
            var discoveredCount = SettingsCatalogData.CountDiscoveredItems(catalog.kinds.Keys, Items);
            ApiException.ThrowUnless(discoveredCount >= milestone.collectedAmount, "The player hasn't found enough yet");

            // marks the milestone before giving its reward, because the reward may contain items that change the catalog
            catalog.collectedMilestones.Add(milestone.id);
            if (milestone.rewardsData is not null)
                player.GiveRewards([milestone.rewardsData], settings, now);
        }

        return new() { collectedMilestones = catalog.collectedMilestones };
    }
}
