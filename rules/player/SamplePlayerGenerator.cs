namespace Vantor;

/// <summary>How far a sample player has progressed in the game. Sample players are used to try out the game.</summary>
public enum SamplePlayerProgress
{
    New,
    Middle,
    Full,
}

/// <summary>Creates the data of sample players, with whom later parts of the game can be tried out. The data is the same each time.</summary>
public static class SamplePlayerGenerator
{
    /// <summary>Returns a sample player's level and coins, and how many items and buildings the player owns.</summary>
    public static (int Level, int Money, int Items, int Buildings) GetLevelAndAmounts(SamplePlayerProgress progress) =>
        progress == SamplePlayerProgress.Full ? (50, 12_345_678, 210, 150) : (12, 48_500, 40, 45);

    public static void SetLevelAndMoney(PlayerData player, SamplePlayerProgress progress)
    {
        var (level, money, _, _) = GetLevelAndAmounts(progress);
        player.playerStatus.level = level;
        player.playerWallet.Coins = money;
        player.playerWallet.Gems = money / 200;
    }

    /// <summary>Fills an inventory with items of all kinds. About half of them are broken or dirty.</summary>
    public static void FillInventory(PlayerInventoryData inventory, DatabaseItemsScriptable items, int itemCount, int inventoryLimit)
    {
        var random = new Random(4);
        // Relics are left out, because players can find them only in a certain season.
        var kinds = items.items.Where(static kind => !kind.Data.isRelicItem).ToArray();
        inventory.itemsLimitCount = inventoryLimit;
        for (var number = 0; number < itemCount; number++)
        {
            var kind = kinds[random.Next(kinds.Length)].Data.id;
            var state = random.Next(4) is > 0 and < 3 and var damage ? (ItemState)damage : ItemState.NORMAL;
            var item = items.CreateRuntimeItem($"sample-{number}", kind, new DateTime(2026, 1, 1).AddHours(number), state);
            item.isNew = random.Next(20) == 0;
            inventory.itemsData.Add(item);
        }
    }

    /// <summary>
    /// Fills a city with buildings that the owner's level allows. Houses and decorations are placed on free lots. If no lot is free, they are put into the
    /// archive, from which the player can place them later.
    /// </summary>
    public static void FillCity(PlayerCityData city, int maxBuildings, PlayerStatusData owner,
        DatabaseBuildingsScriptable buildingSettings, DatabaseLotsScriptable lotSettings, DateTime now)
    {
        foreach (var building in city.buildingsData)
            if (owner.CheckRequirements(buildingSettings.GetBuildingPathById(building.buildingConfigId)!.Data.GetFirstLevel()!.Data.requirementsData, city))
                building.cityBuildingStatus = BuildingStatus.NORMAL;
        city.lotsData = [.. lotSettings.RecordContainers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        var kinds = buildingSettings.RecordContainers.Select(static path => path.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)
            .Select(path => (Path: path, Most: path.GetLimitsBuildingData(owner, city)?.amount ?? 0)).ToArray();

        // Adds one building of each kind, then a second one of each kind, and so on, up to the limit of each kind.
        var firstIndex = city.buildingsData.Count;
        var rounds = kinds.Max(static kind => kind.Most);
        var endIndex = firstIndex + rounds * kinds.Length;
        for (var index = firstIndex; index < endIndex && city.buildingsData.Count + city.archivedBuildingsData.Count < maxBuildings; index++)
        {
            var (kind, most) = kinds[index % kinds.Length];
            if ((index - firstIndex) / kinds.Length >= most)
                continue;
            var lot = city.GetFreeLotView();
            (lot is null ? city.archivedBuildingsData : city.buildingsData).Add(new()
            {
                playerBuildingId = $"building_{city.buildingsData.Count + city.archivedBuildingsData.Count + 1}",
                buildingConfigId = kind.id,
                buildingType = kind.buildingType,
                lotConfigId = lot ?? "",
                level = 1,
                minorLevel = 0,
                cityBuildingStatus = BuildingStatus.NORMAL,
                collectDataStartTime = now,
            });
        }
    }
}
