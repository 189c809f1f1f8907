using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Creates the initial state of new players.</summary>
/// <param name="simulatedAge">By how much the accounts of new players are dated back, to test what happens after some time of playing.</param>
/// <param name="hasTutorial">True when new players get the tutorial. Otherwise, it counts as completed.</param>
public sealed class NewPlayerFactory(Settings settings,
    SamplePlayerProgress progress = SamplePlayerProgress.New, TimeSpan simulatedAge = default, bool hasTutorial = false)
{
    const int BytesPerId = 16;

    /// <summary>Random bytes for many ids. Each thread has its own.</summary>
    [ThreadStatic] static byte[]? randomBytes;

    /// <summary>The index of the first byte in <see cref="randomBytes"/> that no id has used; 0 when new random bytes are needed.</summary>
    [ThreadStatic] static int nextByteIndex;

    /// <summary>The ids of players who were already checked for missing buildings and materials. Each player is checked once after every start of the
    /// server.</summary>
    readonly ConcurrentDictionary<string, bool> updatedPlayerIds = [];

    /// <summary>Creates the initial state of a new player, or updates an existing player to this version of the game.</summary>
    /// <returns>True if the player is new.</returns>
    public bool CreatePlayerIfMissing(Player player, DateTime now, string clientVersion = "")
    {
        var account = player.Get<AccountRecord>();
        if (clientVersion.Length > 0)
            account.clientVersion = clientVersion;

        var isNew = account.created == default;
        if (isNew)
            CreateInitialState(player, account, creationTime: now - simulatedAge);
        else
            UpdateExistingPlayer(player, account, now);
        return isNew;
    }

    void CreateInitialState(Player player, AccountRecord account, DateTime creationTime)
    {
        account.created = creationTime;

        var isSamplePlayer = progress != SamplePlayerProgress.New;
        var state = settings.ReadNewPlayerState();
        if (isSamplePlayer)
            SamplePlayerSeeder.SeedInitialState(state, progress, settings, creationTime);
        foreach (var item in state.playerInventory.itemsData)
            ItemFactory.InitializeNewItem(item, settings, creationTime);
        foreach (var building in state.playerCity.buildingsData)
            InitializeBuilding(building, creationTime);
        foreach (var monument in state.playerCity.statuesData)
            InitializeMonument(monument, creationTime);
        player.ReplaceFullState(state);

        if (isSamplePlayer)
            SamplePlayerSeeder.SeedDataOfAllFeatures(player, progress, settings, creationTime);
        player.UpdateNetworth(settings);

        PrepareTutorials(player);
        account.hasLessons = true;
    }

    void UpdateExistingPlayer(Player player, AccountRecord account, DateTime now)
    {
        var isFromVersionWithoutTutorials = !account.hasLessons;
        if (isFromVersionWithoutTutorials)
        {
            player.CompleteTutorialsUpToLevel(player.Status.level);
            account.hasLessons = true;
        }

        // the version of the game can only change while the server is stopped
        var isFirstRequestSinceStart = updatedPlayerIds.TryAdd(player.Id, true);
        if (isFirstRequestSinceStart)
            AddNewBuildingsAndMaterials(player, now);
    }

    static void InitializeBuilding(BuildingSaveData building, DateTime creationTime)
    {
        building.playerBuildingId = CreateRandomObjectId();
        building.createDateTime = creationTime;
        building.collectDataStartTime = creationTime;
    }

    static void InitializeMonument(StatueBuildingSaveData monument, DateTime creationTime)
    {
        monument.playerBuildingId = CreateRandomObjectId();
        monument.createdDateTime = creationTime;
    }

    /// <summary>Adds buildings and materials that a new game version gives to every player. If a building's lot is taken, the building moves to another lot,
    /// or into the archive until a lot is free.</summary>
    void AddNewBuildingsAndMaterials(Player player, DateTime now)
    {
        var initialState = settings.ReadNewPlayerState();
        AddMissingMaterials(player.Wallet.materialsWallet.materialsData, initialState.playerWallet.materialsWallet.materialsData);

        var city = player.City;
        // earlier buildings that wait for a free lot come before the new ones
        PlaceWaitingBuildings(city);
        AddMissingBuildings(city, initialState.playerCity, now);
        AddMissingMonuments(city, initialState.playerCity, now);
    }

    static void AddMissingMaterials(List<BuildingMaterialsData> materials, List<BuildingMaterialsData> initialMaterials)
    {
        var ownedTypes = materials.Select(static material => material.currencyType);
        BuildingMaterialsData[] missingMaterials = [.. initialMaterials.ExceptBy(ownedTypes, static material => material.currencyType)];
        materials.AddRange(missingMaterials);
    }

    /// <summary>Moves buildings from the archive to free lots, except houses and decorations, which the players place themselves.</summary>
    static void PlaceWaitingBuildings(PlayerCityData city)
    {
        var waitingBuildings = city.archivedBuildingsData.FindAll(
            static building => building.buildingType is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE));
        foreach (var building in waitingBuildings)
        {
            var freeLotId = city.GetFreeLotView();
            if (freeLotId is null)
                return;

            city.archivedBuildingsData.Remove(building);
            building.lotConfigId = freeLotId;
            city.buildingsData.Add(building);
        }
    }

    static void AddMissingBuildings(PlayerCityData city, PlayerCityData initialCity, DateTime now)
    {
        var ownedIds = city.buildingsData.Concat(city.archivedBuildingsData).Select(static building => building.buildingConfigId);
        foreach (var building in initialCity.buildingsData.ExceptBy(ownedIds, static building => building.buildingConfigId))
        {
            InitializeBuilding(building, now);
            AddLotIfMissing(city, initialCity, building.lotConfigId);
            PlaceNewBuilding(city, building);
        }
    }

    /// <summary>Places a building on its own lot. If this lot is taken, uses another free one, or moves the building to the archive.</summary>
    static void PlaceNewBuilding(PlayerCityData city, BuildingSaveData building)
    {
        var isOwnLotFree = building.lotConfigId is not null && !city.CheckLotIsInUse(building.lotConfigId);
        if (isOwnLotFree)
        {
            city.buildingsData.Add(building);
            return;
        }

        var otherFreeLotId = city.GetFreeLotView();
        if (otherFreeLotId is not null)
        {
            building.lotConfigId = otherFreeLotId;
            city.buildingsData.Add(building);
            return;
        }

        building.lotConfigId = "";
        city.archivedBuildingsData.Add(building);
    }

    static void AddMissingMonuments(PlayerCityData city, PlayerCityData initialCity, DateTime now)
    {
        var ownedIds = city.statuesData.Select(static monument => monument.statueConfigId);
        foreach (var monument in initialCity.statuesData.ExceptBy(ownedIds, static monument => monument.statueConfigId))
        {
            InitializeMonument(monument, now);
            AddLotIfMissing(city, initialCity, monument.lotConfigId);
            city.AddNewStatueBuildingSaveData(monument);
        }
    }

    /// <summary>Adds a lot of the initial city to the player's city.</summary>
    static void AddLotIfMissing(PlayerCityData city, PlayerCityData initialCity, string? lotId)
    {
        if (!city.lotsData.Exists(lot => lot.lotConfigId == lotId))
            city.lotsData.AddRange(initialCity.lotsData.Where(lot => lot.lotConfigId == lotId));
    }

    /// <summary>Decides which tutorials a new player gets, and completes the others.</summary>
    void PrepareTutorials(Player player)
    {
        if (!hasTutorial)
        {
            player.CompleteAllTutorials();
            return;
        }

        var isSamplePlayer = progress != SamplePlayerProgress.New;
        if (isSamplePlayer)
        {
            player.CompleteTutorialsUpToLevel(player.Status.level);
            return;
        }

        var startsWithAuction = settings.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(TutorialStageType.FirstAuction);
        if (startsWithAuction)
        {
            player.Get<PlayerTutorialData>().currentTutorial = TutorialStageType.FirstAuction;
            // removes the initial items, because players in the tutorial own only what they win
            player.Inventory.itemsData.Clear();
        }
        else
        {
            // skips all tutorials at the start of the game
            player.CompleteTutorialsUpToLevel(playerLevel: 0);
        }
    }

    /// <summary>Returns a new random id, which can't be guessed.</summary>
    public static string CreateRandomObjectId()
    {
        // creates random bytes for many ids together, because a system call for each id would be slow
        randomBytes ??= new byte[BytesPerId * 256];
        if (nextByteIndex == 0)
            RandomNumberGenerator.Fill(randomBytes);

        var id = Convert.ToHexStringLower(randomBytes, nextByteIndex, BytesPerId);
        nextByteIndex = (nextByteIndex + BytesPerId) % randomBytes.Length;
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
