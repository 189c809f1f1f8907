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
    /// <summary>Sample players have one gem for this number of coins.</summary>
    const int CoinsPerGem = 200;

    /// <summary>Returns a sample player's level and coins, and how many items and buildings the player owns.</summary>
    public static (int Level, int Money, int Items, int Buildings) GetLevelAndAmounts(SamplePlayerProgress progress) =>
        progress == SamplePlayerProgress.Full
            ? (Level: 50, Money: 12_345_678, Items: 210, Buildings: 150)
            : (Level: 12, Money: 48_500, Items: 40, Buildings: 45);

    public static void SetLevelAndMoney(PlayerData player, SamplePlayerProgress progress)
    {
        var (level, coins, _, _) = GetLevelAndAmounts(progress);
        player.playerStatus.level = level;
        player.playerWallet.Coins = coins;
        player.playerWallet.Gems = coins / CoinsPerGem;
    }

    /// <summary>Fills an inventory with items of all kinds. About half of them are broken or dirty.</summary>
    public static void FillInventory(PlayerInventoryData inventory, DatabaseItemsScriptable items, int itemCount, int inventoryLimit)
    {
        inventory.itemsLimitCount = inventoryLimit;

        // relics are left out, because players can find them only in a certain season
        var kinds = items.items.Where(static kind => !kind.Data.isRelicItem).ToArray();
        // a fixed seed creates the same items each time
        var random = new Random(Seed: 4);
        for (var number = 0; number < itemCount; number++)
        {
            var kind = kinds[random.Next(kinds.Length)];
            var state = DrawItemState(random);
            var foundAt = new DateTime(2026, 1, 1).AddHours(number);
            var item = items.CreateRuntimeItem($"sample-{number}", kind.Data.id, foundAt, state);
            // about one of 20 items is new
            item.isNew = random.Next(20) == 0;
            inventory.itemsData.Add(item);
        }
    }

    static ItemState DrawItemState(Random random) => random.Next(4) switch
    {
        1 => ItemState.BROKEN,
        2 => ItemState.DIRTY,
        _ => ItemState.NORMAL,
    };

    /// <summary>Gives the owner all lots, repairs the buildings that the owner's level allows, and adds houses and decorations.</summary>
    public static void FillCity(PlayerCityData city, int maxBuildings, PlayerStatusData owner,
        DatabaseBuildingsScriptable buildingSettings, DatabaseLotsScriptable lotSettings, DateTime now)
    {
        RepairBuildings(city, owner, buildingSettings);
        city.lotsData = [.. lotSettings.RecordContainers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        AddHousesAndDecorations(city, maxBuildings, owner, buildingSettings, now);
    }

    /// <summary>Repairs each building of the city whose first level the owner is allowed to have.</summary>
    static void RepairBuildings(PlayerCityData city, PlayerStatusData owner, DatabaseBuildingsScriptable buildingSettings)
    {
        foreach (var building in city.buildingsData)
        {
            var buildingPath = buildingSettings.GetBuildingPathById(building.buildingConfigId)!.Data;
            var firstLevel = buildingPath.GetFirstLevel()!.Data;
            if (owner.CheckRequirements(firstLevel.requirementsData, city))
                building.cityBuildingStatus = BuildingStatus.NORMAL;
        }
    }

    /// <summary>Adds one building of each kind, then a second one of each kind, and so on, up to the limit of each kind.</summary>
    static void AddHousesAndDecorations(PlayerCityData city, int maxBuildings, PlayerStatusData owner,
        DatabaseBuildingsScriptable buildingSettings, DateTime now)
    {
        BuildingPathData[] kinds =
        [
            .. buildingSettings.RecordContainers.Select(static path => path.Data)
                .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE),
        ];
        int[] limits = [.. kinds.Select(kind => kind.GetLimitsBuildingData(owner, city)?.amount ?? 0)];

        // the number of buildings that the city already has determines which kind comes first
        var firstKindIndex = city.buildingsData.Count;
        for (var round = 0; round < limits.Max(); round++)
            for (var step = 0; step < kinds.Length; step++)
            {
                if (CountBuildings(city) >= maxBuildings)
                    return;

                var kindIndex = (firstKindIndex + step) % kinds.Length;
                if (round < limits[kindIndex])
                    AddBuilding(city, kinds[kindIndex], now);
            }
    }

    static int CountBuildings(PlayerCityData city) => city.buildingsData.Count + city.archivedBuildingsData.Count;

    /// <summary>Places a new building on a free lot.
    /// If no lot is free, the building is put into the archive, from which the player can place it later.</summary>
    static void AddBuilding(PlayerCityData city, BuildingPathData kind, DateTime now)
    {
        var freeLotId = city.GetFreeLotView();
        var buildings = freeLotId is null ? city.archivedBuildingsData : city.buildingsData;
        buildings.Add(new()
        {
            playerBuildingId = $"building_{CountBuildings(city) + 1}",
            buildingConfigId = kind.id,
            buildingType = kind.buildingType,
            lotConfigId = freeLotId ?? "",
            level = 1,
            minorLevel = 0,
            cityBuildingStatus = BuildingStatus.NORMAL,
            collectDataStartTime = now,
        });
    }
}
