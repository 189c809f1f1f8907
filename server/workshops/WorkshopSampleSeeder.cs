namespace Vantor.Server;

/// <summary>Gives sample players tools, bricks, and items that can be appraised.</summary>
// runs after items were moved from the storage to the gallery, so that the items for appraising stay in the storage
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class WorkshopSampleSeeder : ISampleSeeder
{
    const int MaterialAmount = 120;

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var materials = player.Wallet.materialsWallet;
        foreach (var material in materials.materialsData.FindAll(static one => one.currencyType is CurrencyType.TOOL or CurrencyType.BRICK))
        {
            material.value += MaterialAmount;
            materials.materialsLimitCount += MaterialAmount;
        }

        foreach (var kind in settings.Get<DatabaseItemsScriptable>().items.Where(static kind => !ItemValueCalculator.IsUnappraisableItem(kind.Data)).Take(4))
            player.Inventory.itemsData.Add(ItemFactory.InitializeNewItem(new() { itemConfigId = kind.Data.id, state = ItemState.NORMAL }, settings, now));
    }
}
