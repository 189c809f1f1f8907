namespace Vantor;

/// <summary>How far a sample player has progressed in the game.</summary>
public enum SampleProgress
{
    New,
    Middle,
    Full,
}

/// <summary>Creates data for sample players, with whom the later parts of the game can be tried. The data is the same each time.</summary>
public static class SamplePlayerGenerator
{
    /// <summary>Returns the level, the coins, and the number of items and buildings of a sample player.</summary>
    public static (int Level, int Money, int Items, int Buildings) GetAmounts(SampleProgress progress) =>
        progress == SampleProgress.Full ? (50, 12_345_678, 210, 150) : (12, 48_500, 40, 45);

    public static void SetLevelAndMoney(PlayerData player, SampleProgress progress)
    {
        var (level, money, _, _) = GetAmounts(progress);
        player.playerStatus.level = level;
        player.playerWallet.sc = money;
        player.playerWallet.hc = money / 200;
    }

    /// <summary>Fills an inventory with items of all kinds. About half of them are broken or dirty.</summary>
    public static void FillInventory(PlayerInventoryData inventory, DatabaseItemsScriptable items, int count, int limit)
    {
        var chance = new Random(4);
        // Relics can be found only in their own season.
        var kinds = items.items.Where(static kind => !kind.Data.isRelicItem).ToArray();
        inventory.itemsLimitCount = limit;
        for (var number = 0; number < count; number++)
        {
            var kind = kinds[chance.Next(kinds.Length)].Data.id;
            var state = chance.Next(4) is > 0 and < 3 and var damage ? (ItemState)damage : ItemState.NORMAL;
            var item = items.CreateRuntimeItem($"sample-{number}", kind, new DateTime(2026, 1, 1).AddHours(number), state);
            item.isNew = chance.Next(20) == 0;
            inventory.itemsData.Add(item);
        }
    }

    /// <summary>Fills a city with buildings that the owner's level allows. Houses and decorations are placed on free
    /// lots. If there are none left, they are added to the archive.</summary>
    public static void FillCity(PlayerCityData city, int buildings, PlayerStatusData owner,
        DatabaseBuildingsScriptable paths, DatabaseLotsScriptable lots, DateTime now)
    {
        foreach (var building in city.buildingsData)
            if (owner.CheckRequirements(paths.GetBuildingPathById(building.buildingConfigId)!.Data.GetFirstLevel()!.Data.requirementsData, city))
                building.cityBuildingStatus = BuildingStatus.NORMAL;
        city.lotsData = [.. lots.Containers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        var kinds = paths.Containers.Select(static path => path.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)
            .Select(path => (Path: path, Most: path.GetLimitsBuildingData(owner, city)?.amount ?? 0)).ToArray();
        // Adds one building of each kind, then a second one of each, and so on, up to their limits.
        var (begun, rounds) = (city.buildingsData.Count, kinds.Max(static kind => kind.Most));
        for (var index = begun; index < begun + rounds * kinds.Length && city.buildingsData.Count + city.archivedBuildingsData.Count < buildings; index++)
        {
            var (kind, most) = kinds[index % kinds.Length];
            if ((index - begun) / kinds.Length >= most)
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
