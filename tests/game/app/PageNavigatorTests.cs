using System.Security.Cryptography;
using Tests.Server;

namespace Tests.Game.App;

public sealed class PageNavigatorTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>Opens a page for a player who began some days ago, as the --page switch does.</summary>
    [Fact]
    public void Page_navigator_opens_the_pawnshop_offer_several_days_after_joining()
    {
        // the player begins now, and the game's clock is already some days ahead
        const string pageName = "pawnshop bad offer";
        var daysSinceJoining = PageNavigator.FindPageRoute(pageName)!.DaysSinceTestPlayerJoined;
        var clockOffset = TimeSpan.FromDays(daysSinceJoining);
        var clock = new ManualClock(DateTimeOffset.UtcNow + clockOffset);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        Assert.Contains("IN_PAWNSHOP", PageNavigator.GetPageNames(world));

        using var start = GameStartUp.ConfigureAndStart(folder.FolderPath, SamplePlayerProgress.Full, clockOffset);
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        new PageNavigator(world, clock).GoToPage(pageName);
        Assert.True(world.Scenes.Find<PawnshopBuildingMenu>()!.offerPopup.Object.IsActiveInHierarchy);

        // the game's time must still be ahead by the same number of days; the test itself may take up to five minutes
        var maxTestDuration = TimeSpan.FromMinutes(5);
        var actualOffset = GameTimeController.GetServerCurrentTime() - DateTime.UtcNow;
        Assert.InRange(actualOffset, clockOffset - maxTestDuration, clockOffset + maxTestDuration);

        // at least one item must date from the beginning, which was during this test; the following days may have added others
        Assert.Contains(GameData.Inventory.itemsData, item => (DateTime.UtcNow - item.acquisitionDate).Duration() < maxTestDuration);
    }

    [Theory]
    [MemberData(nameof(StoredPlayers.SaveNames), MemberType = typeof(StoredPlayers))]
    public void Player_of_an_earlier_version_keeps_buildings_items_and_balances(string save)
    {
        var oldPlayer = UnpackPlayer(save);

        // moves the clock to a fixed date in the middle of a season and of a week
        var clockOffset = new DateTimeOffset(2040, 6, 13, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;
        var clock = new ManualClock(DateTimeOffset.UtcNow + clockOffset);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        using var start = GameStartUp.ConfigureAndStart(folder.FolderPath, clockOffset: clockOffset);
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        var navigator = new PageNavigator(world, clock);
        navigator.GoToPage(CityPages.Main);

        // nothing that the player owned may be missing, but a later version may have added buildings
        Assert.Empty(GetBelongings(oldPlayer).Except(GetBelongings(GameData.Player)));
        Assert.Equal(GameData.PlayerCity.buildingsData.Count, GameData.City.BuildingsView.Count);

        // the player must be able to open the most important pages
        VisitAllBuildings(navigator);
        foreach (var page in (string[])[CityPages.CityIncome, CityPages.CityUpgrades, MapPageNames.Map])
        {
            navigator.RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(page));
            Assert.Equal(page, GameData.Pages.currentPage);
            HelperCity.GoToCityPage();
            RunUntilCityIsIdle(navigator);
        }
    }

    /// <summary>Puts the files of a stored player into the data folder, and returns the player's record.</summary>
    PlayerData UnpackPlayer(string save)
    {
        var serverFolder = Path.Combine(folder.FolderPath, "server");
        var credential = StoredPlayers.UnpackDatabase(save, serverFolder);
        File.WriteAllText(Path.Combine(folder.FolderPath, "identity.json"), GameJson.Serialize(new { deviceCredential = credential }));

        // the database only stores the hash of each credential
        using var database = new GameDatabase(Path.Combine(serverFolder, "players.db"));
        var credentialHash = SHA256.HashData(Encoding.UTF8.GetBytes(credential));
        var playerId = database.FindPlayerId(credentialHash)!;
        return new Player(playerId, database).ReadMainRecords(now: default);
    }

    /// <summary>Opens the pages of all buildings that can be entered, and returns to the city from each.</summary>
    static void VisitAllBuildings(PageNavigator navigator)
    {
        var pages = GameData.City.BuildingsView
            .Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL && HelperCity.IsBuildingEnterable(view.GetBuildingType()))
            .Select(static view => view.GetBuildingPage()).Distinct();
        foreach (var page in pages.ToArray())
        {
            navigator.RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(page));

            // compares only the beginning of the name, because some buildings open a second page after their own
            Assert.StartsWith(page, GameData.Pages.currentPage);

            // returns to the city
            World.Current.Scenes.Find<BaseBuildingMenu>()!.Close();
            RunUntilCityIsIdle(navigator);
        }
    }

    /// <summary>Runs the game until the city is open. Popups that open there by themselves are closed.</summary>
    static void RunUntilCityIsIdle(PageNavigator navigator) => navigator.RunGameDuringNavigation(HelperCore.WaitUntil(ClosePopupsInCity));

    /// <summary>Closes popups that open by themselves in the city, such as one about a new season. Returns whether the city is open and free of
    /// popups.</summary>
    static bool ClosePopupsInCity()
    {
        if (GameData.Pages is { currentPage: CityPages.Main, HasPopupOpen: true })
            EventManager.Instance.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
        return HelperCity.IsCityIdle;
    }

    static IEnumerable<object> GetBelongings(PlayerData player) =>
    [
        player.id, player.playerStatus.level, player.playerWallet.Coins, player.playerWallet.Gems,
        .. player.playerInventory.itemsData.Select(static item => (item.playerItemId, item.itemConfigId, item.state)),
        .. player.playerCity.buildingsData.Select(static building => (building.playerBuildingId,
            building.buildingConfigId, building.lotConfigId, building.level)),
    ];
}
