using Tests.Game.City;
using Tests.Game.Net;
using Vantor.League;

namespace Tests.Game.League;

/// <summary>Tests several weeks in the league, in which players compete by showing items. Touches are simulated, and the server is real.</summary>
public sealed class LeagueJourneyTests() : CityGameTest
{
    static readonly string[] itemIds = ["tin_robot", "acoustic_guitar", "pocket_watch", "teddy_bear", "rubber_duck", "claw_hammer", "reading_lamp"];

    static void GiveItems(PlayerData state)
    {
        state.playerInventory.itemsData.Clear();
        foreach (var (index, kind) in itemIds.Index())
            state.playerInventory.itemsData.Add(new()
            {
                playerItemId = $"find {index}",
                itemConfigId = kind,
                networth = 100_000 + 1000 * index,
                price = 10,
                appraisalStatus = AppraisalStatus.AUTHENTIC,
            });
    }

    static IEnumerable<string> ShownItemIds => GameData.League.playerLeagueScore!.GetItems().Select(static item => item.playerItemId).Order();

    void EnterLeague()
    {
        StepWorld(60);
        Press(World.Scenes.FindObject("league plate")!.Get<Button>()!);
        RunUntil(static () => World.Current.Scenes.Find<LeagueMenuController>() is { currentMenu: not LeagueMenu.NONE });
        StepWorld(90);
    }

    void PressButton(string name)
    {
        Press(World.Scenes.FindObject(name)!.Get<Button>()!);
        StepWorld(30);
    }

    void WaitForMenu(LeagueMenu menu)
    {
        RunUntil(() => LeagueMenuController.CurrentPage?.currentMenu == menu && !Pages.HasPopupOpen);
        StepWorld(90);
    }

    [Fact]
    public void Winner_of_a_league_week_gets_gems_and_moves_up_a_division()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerInfo.username = "Ada";

            // marks the net worth levels as reached, so that no popups about them open
            state.playerStatus.highestLevelNetworth = 50;
            GiveItems(state);
        });

        EnterLeague();
        Assert.Equal(LeagueMenu.DIVISIONS_MENU, LeagueMenuController.CurrentPage!.currentMenu);

        // opens the next division, and changes the language twice there
        Press(World.Scenes.Find<DivisionMenuView>()!.rightDivisionButton.Get<Button>()!);
        for (var times = 0; times < 2; times++)
        {
            ChangeLanguage();
            Assert.True(World.Scenes.Find<DivisionMenuView>()!.leftDivisionButton.IsActiveInHierarchy);
        }

        Press(World.Scenes.Find<DivisionMenuView>()!.leftDivisionButton.Get<Button>()!);

        // the button must only say "Join now", because the first division is free
        Assert.Equal(["Join now"],
            World.Scenes.FindObject("register")!.GetAllInBranch<Text>().Select(static text => text.Content).Where(static words => words!.Length > 0));
        PressButton("register");
        WaitForMenu(LeagueMenu.ITEMS_MENU);

        // leaves without showing any items; the first attempt must open a reminder
        GoBack();
        Assert.Equal("IN_CONFIRM_EXIT_WITHOUT_ITEMS_POPUP", Pages.GetCurrentPopup());
        GoBack();
        RunUntil(static () => IsCityIdle);
        EnterLeague();
        PressButton("edit_finds");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
        PressButton("choose_best");
        PressButton("show_finds");
        WaitForMenu(LeagueMenu.RANKING_MENU);

        // the best selection contains the guitar, because its collection counts twice this week
        Assert.Equal(["find 1", "find 3", "find 4", "find 5", "find 6"], ShownItemIds);
        Assert.Equal(1, GameData.League.playerLeagueScore!.position);
        Assert.Equal(30, GameData.League.playerLeague!.scores.Count);
        Assert.Equal(["find 0", "find 2"], ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order());

        // changes the player's name in the top bar; the ranking below must show the new one
        WaitForTask(Player.playerInfo.UpdatePlayerInfo(new() { username = "Eve" }));
        Assert.Equal("Eve", World.Scenes.FindAll<PlayerLeagueRankingItemView>()
            .Find(static row => row.playerLeagueRankingData?.position == 1)!.playerLeagueUI.playerInfoUI!.userNameText.Content);

        // a better item, for example from a mystery box, gets a badge while the ranking is open
        var badge = World.Scenes.FindObject("edit_finds")!.Find("badge")!;
        Assert.False(badge.IsActiveSelf);
        var better = GameData.League.playerLeagueScore!.GetItems()[0].Copy();
        better.playerItemId = "better";
        better.networth = 500_000;
        Player.playerInventory.AddItem(better);
        Send(new OnPlayerDataChanged());
        Assert.True(badge.IsActiveSelf);
        Player.playerInventory.RemoveItem(better);

        // removes an item, puts the best selection back and leaves; nothing may have changed, although the inventory contains the equal of a shown item
        var equal = GameData.League.playerLeagueScore!.GetItems().Find(static item => item.playerItemId == "find 6")!.Copy();
        equal.playerItemId = "equal";
        Player.playerInventory.AddItem(equal);
        PressButton("edit_finds");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
        var first = World.Scenes.Find<ItemsMenuView>()!.GetSlotDropItem(1)!.buttonRemoveItem!;
        first.Clicked.Invoke();

        // removes the item once more while it is still moving back to its place
        Press(World.Scenes.FindObject("choose_best")!.Get<Button>()!);
        Assert.False(World.Scenes.Find<ItemsMenuView>()!.HasUnsavedChanges());
        first.Clicked.Invoke();
        StepWorld(60);

        // loads the inventory from the server again, as happens when a mystery box is opened on this page
        Player.playerInventory.UpdateValues(ServerPlayer.playerInventory);
        Send(new OnPlayerDataChanged());
        Assert.Equal(3, Player.playerInventory.itemsData.Count);
        LeagueMenuController.CurrentPage!.CloseLeague();
        RunUntil(static () => IsCityIdle);
        Assert.Equal(["find 0", "find 2"], Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());

        // the league's sign in the city must not show a badge, because the best items are already selected
        Assert.DoesNotContain(World.Scenes.FindObject("league plate")!.GetAllInBranch<Text>(), static text => text.Content == "!");

        // sets the league to maintenance; its sign must then show the whole text and the player's division
        GameData.League.league.maintenance = true;
        foreach (var language in StringTables.Languages.Reverse())
        {
            StringTables.Language = language;
            Send(new OnUpdateLeague());
            StepWorld(2);
            var plate = World.Scenes.FindObject("league plate")!;
            Assert.DoesNotContain(plate.GetAllInBranch<Text>(), static text => text.Layout.Runs is [.., var last] && last.Letters.EndsWith('…'));
            Assert.Equal(1, plate.GetInBranch<UIDivisionLeague>()!.currentDivision!.order);
        }

        GameData.League.league.maintenance = false;

        // returns 80 seconds before the league week ends; its result must then open by itself
        var end = GameData.League.league.endDate;
        SpendTimeInBackground(end - GameTimeController.GetServerCurrentTime() - TimeSpan.FromSeconds(80));
        RunUntil(static () => World.Current.Scenes.Find<LeagueMenuController>() is { currentMenu: LeagueMenu.REWARDS_MENU });
        Assert.InRange(GameTimeController.GetServerCurrentTime(), end, end.AddSeconds(20));
        StepWorld(300);
        Assert.Equal(GameData.League.league.startDate, World.Scenes.Find<RewardsMenuView>()!.Object.GetInBranch<TimerUI>()!.GetEndDateTime());
        var gems = Player.playerWallet.Gems;
        PressButton("collect prizes");
        RunUntil(static () => IsCityIdle);
        Assert.Equal(gems + 40, Player.playerWallet.Gems);
        Assert.Equal(2, GameData.League.playerLeague!.GetNextDivision()!.order);
        AssertSameCurrenciesOnServer();
        Assert.Equal(5, Player.playerInventory.itemsData.Count(static item => item.leagueUsed));

        // Returns two minutes before Sunday morning, when joining ends. The next division has a price.
        SpendTimeInBackground(GameData.League.league.startDate.AddDays(6) - GameTimeController.GetServerCurrentTime() - TimeSpan.FromMinutes(2));
        CloseNewCollectionPopups();
        EnterLeague();
        Assert.Equal(GameData.League.league.startDate.AddDays(6), World.Scenes.Find<DivisionMenuView>()!.leagueUI.endRegistrationTimer!.GetEndDateTime());

        // spends the last two minutes in a popup, as in the store; the player must still be able to join
        SpendTimeInSettings(TimeSpan.FromMinutes(2));

        // sends any request first, because it pays out the income of the past day
        WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>());
        RunSeconds(0.5f);
        var coins = Player.playerWallet.Coins;
        PressButton("register");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
        Assert.Equal(coins - 500, Player.playerWallet.Coins);
        Assert.DoesNotContain(GameData.League.GetBestItemsToLeague(Player.playerInventory.itemsData), static item => item.leagueUsed);
    }

    [Fact]
    public void League_registration_completes_after_a_game_restart()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCityWith(static state => (state.playerStatus.level, state.playerStatus.highestLevelNetworth) = (12, 50));
        EnterLeague();
        PressButton("register");
        Assert.Equal(RegisterLeagueStatus.REGISTERING, GameData.League.playerLeague!.status);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        RunUntil(static () => GameData.League.playerLeague!.status == RegisterLeagueStatus.REGISTERED);
        AssertSameCurrenciesOnServer();

        // taps the league's sign, which must open the popup that says that joining has ended
        StepWorld(60);
        Press(World.Scenes.FindObject("league plate")!.Get<Button>()!);
        RunUntilPopupOpens(LeaguePageNames.Presentation);
        RunSeconds(0.5f);

        // presses a button below the popup, which must not open anything
        Press(World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "profile" && button.Object.IsActiveInHierarchy)!);
        RunSeconds(0.5f);
        Assert.Equal(LeaguePageNames.Presentation, Pages.GetCurrentPopup());
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        EnterLeague();
        Assert.Equal(LeagueMenu.ITEMS_MENU, LeagueMenuController.CurrentPage!.currentMenu);

        // leaves the league's page, which offers no reward, because the player hasn't shown any items
        LeagueMenuController.CurrentPage!.CloseLeague();
        RunUntil(static () => IsCityIdle);
        SpendTimeInBackground(GameData.League.league.endDate - GameTimeController.GetServerCurrentTime() - TimeSpan.FromSeconds(150));
        CloseNewCollectionPopups();
        EnterLeague();
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.REWARDS_MENU });
        StepWorld(300);
        Assert.Empty(GameData.League.playerLeague!.rewards);
        Assert.Equal("Continue", World.Scenes.FindObject("collect prizes")!.GetInBranch<Text>()!.Content);

        // collects the reward and closes the result; the league must not open again before Monday
        PressButton("collect prizes");
        RunUntil(static () => IsCityIdle);
        RunSteps(200);
        Assert.Equal(CityPages.Main, Pages.currentPage);
    }

    /// <summary>Registers for the league and selects the best items, without confirming the selection.</summary>
    void RegisterAndChooseBestItems()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerStatus.highestLevelNetworth = 50;
            GiveItems(state);
        });
        EnterLeague();
        PressButton("register");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
        PressButton("choose_best");
    }

    [Fact]
    public void Changing_the_language_keeps_the_items_selected_for_the_league()
    {
        RegisterAndChooseBestItems();
        for (var times = 0; times < 2; times++)
        {
            ChangeLanguage();
            WaitForMenu(LeagueMenu.ITEMS_MENU);
            Assert.Equal(["find 0", "find 2"], Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
        }

        PressButton("show_finds");
        WaitForMenu(LeagueMenu.RANKING_MENU);
        Assert.Equal(["find 1", "find 3", "find 4", "find 5", "find 6"], ShownItemIds);
    }

    [Fact]
    public void Item_dropped_on_an_occupied_league_slot_replaces_the_old_item()
    {
        RegisterAndChooseBestItems();
        var plinth = World.Scenes.Find<ItemsMenuView>()!.GetSlotDropItem(1)!;
        var replaced = plinth.GetItemCell()!.runtimeItemData!.playerItemId;
        var cell = World.Scenes.FindAll<ItemCell>().Find(static cell => cell.runtimeItemData?.playerItemId == "find 0")!;
        Drag(cell, plinth.Rect.WorldBounds.Centre - cell.Rect.WorldBounds.Centre);
        RunSeconds(0.5f);
        Assert.Equal("find 0", plinth.GetItemCell()!.runtimeItemData!.playerItemId);
        PressButton("show_finds");
        WaitForMenu(LeagueMenu.RANKING_MENU);
        Assert.Equal(5, ShownItemIds.Count());
        Assert.Contains("find 0", ShownItemIds);
        Assert.Equal(new[] { "find 2", replaced }.Order(), Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
    }

    [Fact]
    public void League_items_leave_the_inventory_even_if_the_response_is_lost()
    {
        RegisterAndChooseBestItems();
        for (var attempt = 0; attempt < 8; attempt++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        PressButton("show_finds");
        RunUntilPopupOpens(LeaguePageNames.ErrorPopup);
        RunSeconds(1);
        PressButton("ok");
        RunUntil(static () => IsCityIdle);
        Assert.Equal(["find 0", "find 2"], Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
    }
}
