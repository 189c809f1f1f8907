namespace Vantor;

/// <summary>How far a prepared player has come.</summary>
public enum SampleProgress
{
    New,
    Middle,
    Full,
}

/// <summary>What players own with whom the later game is tried and looked at. The same things each time.</summary>
public static class SamplePlayers
{
    /// <summary>Level, coins, number of items and of buildings.</summary>
    public static (int Level, int Money, int Items, int Buildings) MeasureOf(SampleProgress progress) =>
        progress == SampleProgress.Full ? (50, 12_345_678, 210, 150) : (12, 48_500, 40, 45);

    public static void Enrich(PlayerData player, SampleProgress progress)
    {
        var (level, money, _, _) = MeasureOf(progress);
        player.playerStatus.level = level;
        player.playerWallet.sc = money;
        player.playerWallet.hc = money / 200;
    }

    /// <summary>Items of all kinds, of which half need a hand.</summary>
    public static void Fill(PlayerInventoryData inventory, DatabaseItemsScriptable items, int count, int limit)
    {
        var chance = new Random(4);
        // relics are found in their season alone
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

    /// <summary>Lets a city grow as far as its owner's level allows: buildings work, houses and decorations take the free lots, and what finds no room waits in the archive.</summary>
    public static void Grow(PlayerCityData city, int buildings, PlayerStatusData owner, DatabaseBuildingsScriptable paths, DatabaseLotsScriptable lots, DateTime now)
    {
        foreach (var building in city.buildingsData)
            if (owner.CheckRequirements(paths.GetBuildingPathById(building.buildingConfigId)!.Data.GetFirstLevel()!.Data.requirementsData, city))
                building.cityBuildingStatus = BuildingStatus.NORMAL;
        city.lotsData = [.. lots.Containers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        var kinds = paths.Containers.Select(static path => path.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)
            .Select(path => (Path: path, Most: path.GetLimitsBuildingData(owner, city)?.amount ?? 0)).ToArray();
        // one of each kind, then another of each, as many as he may own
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
