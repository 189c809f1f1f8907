using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Creates the initial state of new players.</summary>
/// <param name="initialAge">How long new players count as having played already.</param>
/// <param name="hasTutorial">True when new players get the tutorial. Otherwise, it counts as completed.</param>
public sealed class NewPlayerFactory(Settings settings,
    SamplePlayerProgress progress = SamplePlayerProgress.New, TimeSpan initialAge = default, bool hasTutorial = false)
{
    const int IdLength = 16;

    /// <summary>Random bytes for the next ids that this thread creates.</summary>
    [ThreadStatic] static byte[]? unusedRandomBytes;
    [ThreadStatic] static int nextRandomByte;

    /// <summary>The ids of players who were already checked for missing buildings and materials. Each player is checked once after every start of the
    /// server.</summary>
    readonly ConcurrentDictionary<string, bool> updatedPlayerIds = [];

    /// <summary>Creates the player's initial state at the first request.</summary>
    /// <returns>True if the player is new.</returns>
    public bool CreatePlayerIfMissing(Player player, DateTime now, string clientVersion = "")
    {
        var account = player.Get<AccountRecord>();
        account.clientVersion = clientVersion.Length > 0 ? clientVersion : account.clientVersion;
        if (account.created != default)
        {
            // completes the tutorials of a player from an older game version, which had no tutorials
            if (!account.hasLessons)
                player.CompleteTutorialsUpToLevel(player.Status.level);
            account.hasLessons = true;
            if (updatedPlayerIds.TryAdd(player.Id, true))
                AddNewBuildingsAndMaterials(player, now);
            return false;
        }

        now -= initialAge;
        account.created = now;

        var start = settings.ReadNewPlayerState();
        if (progress != SamplePlayerProgress.New)
            SamplePlayerSeeder.SeedInitialState(start, progress, settings, now);
        foreach (var item in start.playerInventory.itemsData)
            ItemFactory.InitializeNewItem(item, settings, now);
        foreach (var building in start.playerCity.buildingsData)
        {
            building.playerBuildingId = CreateRandomObjectId();
            building.createDateTime = now;
            building.collectDataStartTime = now;
        }

        foreach (var monument in start.playerCity.statuesData)
        {
            monument.playerBuildingId = CreateRandomObjectId();
            monument.createdDateTime = now;
        }

        player.ReplaceFullState(start);
        if (progress != SamplePlayerProgress.New)
            SamplePlayerSeeder.SeedDataOfAllFeatures(player, progress, settings, now);
        player.UpdateNetWorth(settings);
        account.hasLessons = true;
        PrepareTutorials(player);
        return true;
    }

    /// <summary>Adds buildings and materials that a new game version gives to every player. If a building's lot is taken, the building moves to another lot,
    /// or into the archive until a lot is free.</summary>
    void AddNewBuildingsAndMaterials(Player player, DateTime now)
    {
        var initialState = settings.ReadNewPlayerState();
        var materials = player.Wallet.materialsWallet.materialsData;
        materials.AddRange([.. initialState.playerWallet.materialsWallet.materialsData
            .ExceptBy(materials.Select(static own => own.currencyType), static one => one.currencyType)]);
        var city = player.City;
        var start = initialState.playerCity;
        foreach (var archivedBuilding in city.archivedBuildingsData.FindAll(
            static one => one.buildingType is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE)))
            if (city.GetFreeLotView() is { } freeLot)
            {
                city.archivedBuildingsData.Remove(archivedBuilding);
                archivedBuilding.lotConfigId = freeLot;
                city.buildingsData.Add(archivedBuilding);
            }

        foreach (var building in start.buildingsData
            .ExceptBy(city.buildingsData.Concat(city.archivedBuildingsData).Select(static own => own.buildingConfigId), static one => one.buildingConfigId))
        {
            building.playerBuildingId = CreateRandomObjectId();
            building.createDateTime = now;
            building.collectDataStartTime = now;
            if (!city.lotsData.Exists(own => own.lotConfigId == building.lotConfigId))
                city.lotsData.AddRange(start.lotsData.Where(lot => lot.lotConfigId == building.lotConfigId));
            var lot = building.lotConfigId is not { } own || city.CheckLotIsInUse(own) ? city.GetFreeLotView() : own;
            building.lotConfigId = lot ?? "";
            (lot is null ? city.archivedBuildingsData : city.buildingsData).Add(building);
        }

        foreach (var monument in start.statuesData.ExceptBy(city.statuesData.Select(static own => own.statueConfigId), static one => one.statueConfigId))
        {
            monument.playerBuildingId = CreateRandomObjectId();
            monument.createdDateTime = now;
            city.lotsData.AddRange(start.lotsData.Where(lot => lot.lotConfigId == monument.lotConfigId && !city.HasLotSaveData(lot.lotConfigId)));
            city.AddNewStatueBuildingSaveData(monument);
        }
    }

    void PrepareTutorials(Player player)
    {
        var hasTutorialAuction = settings.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(TutorialStageType.FirstAuction);
        if (!hasTutorial)
            player.CompleteTutorialsUpToLevel(int.MaxValue);
        else if (progress != SamplePlayerProgress.New)
            player.CompleteTutorialsUpToLevel(player.Status.level);
        else if (hasTutorialAuction)
        {
            player.Get<PlayerTutorialData>().currentTutorial = TutorialStageType.FirstAuction;
            // removes the initial items, because players in the tutorial own only what they win
            player.Inventory.itemsData.Clear();
        }
        else
            player.CompleteTutorialsUpToLevel(0);
    }

    /// <summary>Returns a new random id, which can't be guessed.</summary>
    public static string CreateRandomObjectId()
    {
        // creates random bytes for many ids together, because a system call for each id would be slow
        var randomBytes = unusedRandomBytes ??= new byte[IdLength * 256];
        if (nextRandomByte == 0)
            RandomNumberGenerator.Fill(randomBytes);
        var id = Convert.ToHexStringLower(randomBytes, nextRandomByte, IdLength);
        nextRandomByte = (nextRandomByte + IdLength) % randomBytes.Length;
        return id;
    }

    /// <summary>When the player was created, and other data that the client never receives.</summary>
    [PlayerRecord("Account")]
    public sealed class AccountRecord
    {
        public DateTime created;

        /// <summary>The client version that the player used last.</summary>
        public string clientVersion = "";

        /// <summary>True once the server has decided which tutorials the player still needs.</summary>
        public bool hasLessons;
    }
}
