using System.Text.RegularExpressions;

namespace Tests.Game.City;

/// <summary>Tests that open pages update themselves: after each change, a page must show the same texts and buttons as when it is opened again.</summary>
public sealed partial class PageRefreshTests() : CityGameTest(SamplePlayerProgress.Full)
{
    static readonly string[] comparedPages =
        [CityPages.CityUpgrades, CityPages.CityIncome, "IN_HUB_TASKS", "IN_CLEANING", "IN_DISMANTLE", "IN_HAULSHOP", "IN_SCOUT_POPUP"];

    /// <summary>Pages that are left out, because their content changes all the time, or they only open under certain conditions.</summary>
    static readonly string[] excludedPages = ["IN_PAWNSHOP", "POPUP_INVENTORY_FULL", "IN_OPEN_SEASON_PASS_PREMIUM_POPUP"];

    /// <summary>Matches durations in texts, which are removed before the comparison.</summary>
    [GeneratedRegex(@"\d+ ?[smhd]\b|\d+:\d+")]
    private static partial Regex DurationRegex { get; }

    [Fact]
    public void Open_pages_update_when_the_player_data_changes()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // no page and no ad may open by itself meanwhile
        World.Scenes.Find<QueuedPageController>()!.Enabled = false;
        GameData.Get<SettingsGlobalAdsScriptable>().Data.globalInterstitialConfig.active = false;

        var outdatedLines = new List<string>();
        foreach (var page in ChoosePages())
            outdatedLines.AddRange(FindOutdatedLines(page).Select(line => $"{page}: {line}"));
        Assert.True(outdatedLines.Count == 0, string.Join('\n', outdatedLines));
    }

    /// <summary>Changes the player's data while a page is open. Returns the lines of the page that are different when it is opened again.</summary>
    IEnumerable<string> FindOutdatedLines(string page)
    {
        // the player has no money at first, and then gets money and a new level
        ChangePlayerOnServer(static player => SetCurrencies(player, amount: 0));
        OpenPage(page);
        ChangePlayerOnServer(MakeProgress);
        RunSeconds(3.5f);
        var linesOfOpenPage = ReadScreen();

        // a page that is opened again shows the correct lines; opens it twice, because some texts are random
        string[] correctLines = [.. OpenAndReadPage(page), .. OpenAndReadPage(page)];
        return linesOfOpenPage.Except(correctLines);
    }

    string[] OpenAndReadPage(string page)
    {
        OpenPage(page);
        return ReadScreen();
    }

    /// <summary>Returns some important pages or, in a long check, all pages that can be opened directly.</summary>
    IEnumerable<string> ChoosePages()
    {
        var isLongCheck = Environment.GetEnvironmentVariable("LONG_CHECK") is not null;
        if (!isLongCheck)
            return comparedPages;
        return PageNavigator.GetPageNames(World).Where(static page => PageNavigator.FindPageRoute(page) is null).Except(excludedPages);
    }

    /// <summary>Gives the player money and a new level, removes an item, and upgrades buildings.</summary>
    static void MakeProgress(PlayerData player)
    {
        SetCurrencies(player, amount: 9000);
        player.playerStatus.level++;
        player.playerInventory.itemsData = [.. player.playerInventory.itemsData.Skip(1)];
        foreach (var building in player.playerCity.buildingsData)
            if (building.minorLevel < 3)
                building.minorLevel++;
    }

    static void SetCurrencies(PlayerData state, int amount)
    {
        state.playerWallet.Coins = 100 * amount;
        state.playerWallet.Gems = amount;
        state.playerWallet.energy = 1000;
        state.playerWallet.materialsWallet.materialsData.ForEach(material => material.value = amount / 90);
    }

    /// <summary>Changes the player on the server, and lets the game load the changes with the next response.</summary>
    void ChangePlayerOnServer(Action<PlayerData> change)
    {
        var state = ServerPlayer;
        change(state);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        WaitForTask(GoalRequests.LoadNewGoals());
        Player.mysteryboxData.Clear();
    }

    /// <summary>Returns to the city if necessary, and opens a page from there.</summary>
    void OpenPage(string page)
    {
        while (!IsCityIdle)
        {
            var isOtherPageOpen = Pages.HasPopupOpen || Pages.currentPage != CityPages.Main;
            if (isOtherPageOpen)
                GoBack();
            RunSeconds(1.5f);
        }

        WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(page));
        RunSeconds(2.5f);
    }

    /// <summary>Returns all texts of the open pages, and for each button whether it can be pressed.</summary>
    string[] ReadScreen()
    {
        var texts = World.Scenes.FindAll<Text>().Where(static text => !BelongsToCity(text))
            .Select(static text => $"{text.Object.Path}: {DurationRegex.Replace(text.Content, "")}");
        var buttons = World.Scenes.FindAll<Button>().Where(static button => !BelongsToCity(button))
            .Select(static button => $"{button.Object.Path}: {button.IsInteractable}");
        return [.. texts, .. buttons];
    }

    /// <summary>
    /// Returns whether a part belongs to the city behind the page: to a sign over a building, or to the button with the number of incomes, which can rise at
    /// any time.
    /// </summary>
    static bool BelongsToCity(Component part) =>
        part.Object.GetInParents<FloatingSignCanvas>() is not null || part.Object.GetInParents<IncomeNotificationTrigger>() is not null;
}
