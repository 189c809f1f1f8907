namespace Vantor;

/// <summary>Items for pages that are opened without a player.</summary>
static class SampleInventory
{
    /// <summary>Fills an inventory that is still empty; always with the same items.</summary>
    public static PlayerInventoryData Fill(int count, int limit)
    {
        var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
        if (inventory.itemsData.Count > 0)
            return inventory;
        var items = Containers.Get<DatabaseItemsScriptable>();
        var chance = new Random(4);
        inventory.itemsLimitCount = limit;
        for (var number = 0; number < count; number++)
        {
            var kind = items.items[chance.Next(items.items.Count)].Data.id;
            var state = chance.Next(4) is > 0 and < 3 and var damage ? (ItemState)damage : ItemState.NORMAL;
            var item = items.CreateRuntimeItem($"sample-{number}", kind, new DateTime(2026, 1, 1).AddHours(number), state);
            item.isNew = chance.Next(20) == 0;
            inventory.itemsData.Add(item);
        }
        return inventory;
    }

    /// <summary>Fills a wallet that has no materials, and builds what they come from.</summary>
    public static void FillMaterials()
    {
        var wallet = Containers.Get<RuntimePlayerWalletScriptable>().Data.materialsWallet;
        if (wallet.materialsData.Count > 0)
            return;
        wallet.materialsLimitCount = 500;
        for (var material = CurrencyType.TOOL; material <= CurrencyType.CEMENT; material++)
            wallet.materialsData.Add(new() { currencyType = material, value = (material - CurrencyType.TOOL) * 23 });
        var city = Containers.Get<RuntimePlayerCityScriptable>().Data;
        foreach (var type in (BuildingType[])[BuildingType.DEPOSIT, BuildingType.DISMANTLE])
            city.AddNewBuildingSaveData(new() { playerBuildingId = $"sample-{type}", buildingType = type, cityBuildingStatus = BuildingStatus.NORMAL, level = 1 });
    }
}
