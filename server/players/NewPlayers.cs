using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Gives a player who comes for the first time what everybody begins with.</summary>
/// <param name="ago">How long before his first request each of them began.</param>
/// <param name="hasGuide">They are taught; else they know everything.</param>
public sealed class NewPlayers(Settings settings, SampleProgress progress = SampleProgress.New, TimeSpan ago = default, bool hasGuide = false)
{
    /// <summary>Since when there is a player; what only the server knows of one.</summary>
    [PlayerRecord("Account")]
    public sealed class Account
    {
        public DateTime created;

        /// <summary>The game with which the player came last.</summary>
        public string clientVersion = "";

        /// <summary>It was settled which lessons the player needs.</summary>
        public bool hasLessons;
    }

    const int IdLength = 16;

    /// <summary>Chance for the next ids of this thread.</summary>
    [ThreadStatic] static byte[]? secrets;
    [ThreadStatic] static int nextSecret;

    /// <summary>Whom this server has given what the town has got since he began.</summary>
    readonly ConcurrentDictionary<string, bool> upToDate = [];

    /// <returns>Whether this is the player's first time.</returns>
    public bool Begin(Player player, DateTime now, string clientVersion = "")
    {
        var account = player.Get<Account>();
        account.clientVersion = clientVersion.Length > 0 ? clientVersion : account.clientVersion;
        if (account.created != default)
        {
            // somebody from before there were lessons
            if (!account.hasLessons)
                player.LearnUpTo(player.Status.level);
            account.hasLessons = true;
            if (upToDate.TryAdd(player.Id, true))
                AddNewBuildings(player, now);
            return false;
        }
        now -= ago;
        account.created = now;

        var start = settings.ReadStart();
        if (progress != SampleProgress.New)
            PreparedPlayers.Grow(start, progress, settings, now);
        foreach (var item in start.playerInventory.itemsData)
            Items.Complete(item, settings, now);
        foreach (var building in start.playerCity.buildingsData)
            (building.playerBuildingId, building.createDateTime, building.collectDataStartTime) = (NewId(), now, now);
        foreach (var monument in start.playerCity.statuesData)
            (monument.playerBuildingId, monument.createdDateTime) = (NewId(), now);
        player.ReplaceAll(start);
        if (progress != SampleProgress.New)
            PreparedPlayers.Prepare(player, progress, settings, now);
        player.CountNetWorth(settings);
        account.hasLessons = true;
        Teach(player);
        return true;
    }

    /// <summary>Where something stands already, they take another lot, or wait in storage for one. The player can't fetch them from there himself.</summary>
    void AddNewBuildings(Player player, DateTime now)
    {
        var (city, start) = (player.City, settings.ReadStart().playerCity);
        foreach (var waiting in city.archivedBuildingsData.FindAll(static one => one.buildingType is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE)))
            if (city.GetFreeLotView() is { } free)
            {
                city.archivedBuildingsData.Remove(waiting);
                waiting.lotConfigId = free;
                city.buildingsData.Add(waiting);
            }
        foreach (var building in start.buildingsData.ExceptBy(city.buildingsData.Concat(city.archivedBuildingsData).Select(static own => own.buildingConfigId), static one => one.buildingConfigId))
        {
            (building.playerBuildingId, building.createDateTime, building.collectDataStartTime) = (NewId(), now, now);
            if (!city.lotsData.Exists(own => own.lotConfigId == building.lotConfigId))
                city.lotsData.AddRange(start.lotsData.Where(lot => lot.lotConfigId == building.lotConfigId));
            var lot = building.lotConfigId is not { } own || city.CheckLotIsInUse(own) ? city.GetFreeLotView() : own;
            building.lotConfigId = lot ?? "";
            (lot is null ? city.archivedBuildingsData : city.buildingsData).Add(building);
        }
        foreach (var monument in start.statuesData.ExceptBy(city.statuesData.Select(static own => own.statueConfigId), static one => one.statueConfigId))
        {
            (monument.playerBuildingId, monument.createdDateTime) = (NewId(), now);
            city.lotsData.AddRange(start.lotsData.Where(lot => lot.lotConfigId == monument.lotConfigId && !city.HasLotSaveData(lot.lotConfigId)));
            city.AddNewStatueBuildingSaveData(monument);
        }
    }

    void Teach(Player player)
    {
        var isLed = settings.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(TutorialStageType.FirstAuction);
        if (!hasGuide)
            player.LearnUpTo(int.MaxValue);
        else if (progress != SampleProgress.New)
            player.LearnUpTo(player.Status.level);
        else if (isLed)
        {
            player.Get<PlayerTutorialData>().currentTutorial = TutorialStageType.FirstAuction;
            // what he has, he has won
            player.Inventory.itemsData.Clear();
        }
        else
            player.LearnUpTo(0);
    }

    /// <summary>An id that nobody has and nobody guesses.</summary>
    public static string NewId()
    {
        // asking the system for each one took longer than drawing what bears it
        var drawn = secrets ??= new byte[IdLength * 256];
        if (nextSecret == 0)
            RandomNumberGenerator.Fill(drawn);
        var id = Convert.ToHexStringLower(drawn, nextSecret, IdLength);
        nextSecret = (nextSecret + IdLength) % drawn.Length;
        return id;
    }
}
