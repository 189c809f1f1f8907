namespace Vantor;

/// <summary>Items for pages that are opened without a player.</summary>
public static class SampleInventory
{
    /// <summary>Fills an inventory that is still empty; always with the same items.</summary>
    public static PlayerInventoryData Fill(int count, int limit)
    {
        var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
        if (inventory.itemsData.Count > 0)
            return inventory;
        SamplePlayers.Fill(inventory, Containers.Get<DatabaseItemsScriptable>(), count, limit);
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
