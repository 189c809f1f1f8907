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
        World.Scenes.Find<QueuedPageController>()!.Enabled = false;
        var faults = new List<string>();
        foreach (var page in Environment.GetEnvironmentVariable("LONG_CHECK") is null ? comparedPages
            : PageNavigator.GetPageNames(World).Where(static page => PageNavigator.FindPageRoute(page) is null).Except(excludedPages))
        {
            ChangePlayerOnServer(static state => SetCurrencies(state, 0));
            OpenPage(page);
            ChangePlayerOnServer(static state =>
            {
                SetCurrencies(state, 9000);
                state.playerStatus.level++;
                state.playerInventory.itemsData = [.. state.playerInventory.itemsData.Skip(1)];
                state.playerCity.buildingsData.FindAll(static building => building.minorLevel < 3).ForEach(static building => building.minorLevel++);
            });
            RunSteps(200);
            var open = ReadScreen();

            // opens the page twice for the comparison, because some of its texts are random
            faults.AddRange(open.Except(ReadAnew()).Except(ReadAnew()).Select(line => $"{page}: {line}"));

            IEnumerable<string> ReadAnew()
            {
                OpenPage(page);
                return ReadScreen();
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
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
        for (; !IsCityIdle; RunSeconds(1.5f))
            if (Pages.HasPopupOpen || Pages.currentPage != CityPages.Main)
                GoBack();
        WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(page));
        RunSeconds(2.5f);
    }

    /// <summary>Returns all texts on the screen, and for each button whether it can be pressed.</summary>
    string[] ReadScreen() =>
    [
        .. World.Scenes.FindAll<Text>().Select(static text => (text.Object, DurationRegex.Replace(text.Content, "")))
            .Concat(World.Scenes.FindAll<Button>().Select(static button => (button.Object, $"{button.IsInteractable}")))
            .Where(static label => label.Item1.GetInParents<FloatingSignCanvas>() is null).Select(static label => $"{label.Item1.Path}: {label.Item2}"),
    ];
}
