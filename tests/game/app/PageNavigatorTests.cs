using System.Security.Cryptography;
using Tests.Server;

namespace Tests.Game.App;

public sealed class PageNavigatorTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>Starts the game with a server of its own.</summary>
    /// <param name="clockOffset">The time by which the game's clock is ahead of the computer's.</param>
    GameStartUp StartGame(World world, TimeSpan clockOffset, SamplePlayerProgress newPlayerProgress = SamplePlayerProgress.New)
    {
        var start = GameStartUp.ConfigureAndStart(folder.FolderPath, newPlayerProgress, clockOffset);
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        return start;
    }

    /// <summary>
    /// Buyers come to the pawnshop some days after a player has joined. The test player joins now, and the game's clock is set ahead by these days.
    /// </summary>
    [Fact]
    public void Page_navigator_opens_the_pawnshop_offer_several_days_after_joining()
    {
        const string pageName = "pawnshop bad offer";
        var daysAhead = PageNavigator.FindPageRoute(pageName)!.DaysSinceTestPlayerJoined;
        var clockOffset = TimeSpan.FromDays(daysAhead);
        var clock = new ManualClock(DateTimeOffset.UtcNow + clockOffset);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        Assert.Contains("IN_PAWNSHOP", PageNavigator.GetPageNames(world));

        using var start = StartGame(world, clockOffset, SamplePlayerProgress.Full);
        new PageNavigator(world, clock).GoToPage(pageName);
        Assert.True(world.Scenes.Find<PawnshopBuildingMenu>()!.offerPopup.Object.IsActiveInHierarchy);

        // the game must still be some days ahead, but the player must own an item from the day of joining
        AssertIsAboutNow(GameTimeController.GetServerCurrentTime() - clockOffset);
        Assert.Contains(GameData.Inventory.itemsData, static item => IsAboutNow(item.acquisitionDate));
    }

    static void AssertIsAboutNow(DateTime time) => Assert.True(IsAboutNow(time), $"{time} is too far from the computer's time");

    /// <summary>Returns whether a time differs from the computer's time by less than this test can take.</summary>
    static bool IsAboutNow(DateTime time)
    {
        const int maxTestMinutes = 5;
        return (time - DateTime.UtcNow).Duration() < TimeSpan.FromMinutes(maxTestMinutes);
    }

    [Theory]
    [MemberData(nameof(StoredPlayers.SaveNames), MemberType = typeof(StoredPlayers))]
    public void Player_of_an_earlier_version_keeps_buildings_items_and_balances(string save)
    {
        var oldPlayer = UnpackPlayer(save);

        // a date in the middle of a season and of a week
        var date = new DateTimeOffset(2040, 6, 13, 12, 0, 0, TimeSpan.Zero);
        var clockOffset = date - DateTimeOffset.UtcNow;
        var clock = new ManualClock(date);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        using var start = StartGame(world, clockOffset);
        var navigator = new PageNavigator(world, clock);
        navigator.GoToPage(CityPages.Main);

        // nothing that the player owned may be missing, but a later version may have added buildings
        Assert.Empty(GetBelongings(oldPlayer).Except(GetBelongings(GameData.Player)));
        Assert.Equal(GameData.PlayerCity.buildingsData.Count, GameData.City.BuildingsView.Count);

        // the player must be able to open the most important pages
        VisitAllBuildings(navigator);
        foreach (var page in (string[])[CityPages.CityIncome, CityPages.CityUpgrades, MapPageNames.Map])
        {
            OpenPage(navigator, page);
            Assert.Equal(page, GameData.Pages.currentPage);
            HelperCity.GoToCityPage();
            RunUntilCityIsIdle(navigator);
        }
    }

    static void OpenPage(PageNavigator navigator, string page) => navigator.RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(page));

    /// <summary>Puts the files of a stored player into the data folder, and returns the player's record.</summary>
    PlayerData UnpackPlayer(string save)
    {
        var serverFolder = Path.Combine(folder.FolderPath, "server");
        var credential = StoredPlayers.UnpackDatabase(save, serverFolder);

        // the game signs in with the credential in this file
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
        var enterableBuildings = GameData.City.BuildingsView
            .Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL && HelperCity.IsBuildingEnterable(view.GetBuildingType()));
        var pages = enterableBuildings.Select(static view => view.GetBuildingPage()).Distinct().ToArray();
        foreach (var page in pages)
        {
            // some buildings then open a second page, whose name has the same beginning
            OpenPage(navigator, page);
            Assert.StartsWith(page, GameData.Pages.currentPage);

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
