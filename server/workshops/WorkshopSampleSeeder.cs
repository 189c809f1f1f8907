namespace Vantor.Server;

/// <summary>Gives sample players tools, bricks, and items that can be appraised.</summary>
// runs after items were moved from the storage to the gallery, so that the items for appraising stay in the storage
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class WorkshopSampleSeeder : ISampleSeeder
{
    /// <summary>How many tools, and how many bricks, a sample player gets.</summary>
    const int MaterialAmount = 120;

    const int AppraisableItemCount = 4;

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        AddToolsAndBricks(player);

        var appraisableItems = settings.Get<DatabaseItemsScriptable>().items.Where(static item => !ItemValueCalculator.IsUnappraisableItem(item.Data));
        foreach (var itemSettings in appraisableItems.Take(AppraisableItemCount))
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemSettings.Data.id, state = ItemState.NORMAL }, settings, now);
            player.Inventory.itemsData.Add(item);
        }
    }

    /// <summary>Adds the materials that players need in workshops. The storage keeps its free space, because its limit rises by the same amount.</summary>
    static void AddToolsAndBricks(Player player)
    {
        var materialsWallet = player.Wallet.materialsWallet;
        foreach (var material in materialsWallet.materialsData)
            if (material.currencyType is CurrencyType.TOOL or CurrencyType.BRICK)
            {
                material.value += MaterialAmount;
                materialsWallet.materialsLimitCount += MaterialAmount;
            }
    }
}
